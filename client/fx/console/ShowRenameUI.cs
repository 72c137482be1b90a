namespace BrixGame;

/// <summary>Asks for a new name. The console does that itself, as it has to make way.</summary>
[ClientGmDisplayName("显示改名UI")]
public sealed class ShowRenameUI : ClientGmObject;
