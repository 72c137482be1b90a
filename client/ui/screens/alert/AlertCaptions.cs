namespace BrixGame;

/// <summary>What stands on the buttons of a message box: left and right of a question, and that of a notice. None for the usual word.</summary>
internal readonly record struct AlertCaptions(string? Left, string? Mid, string? Right);
