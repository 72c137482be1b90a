using Stage;

namespace BrixGame;

/// <summary>Says to which feature of the game the button on this object leads.</summary>
[ForScripts]
public class CheckFuncOpen : Component
{
    /// <summary>The key of its <see cref="ConfFunOpen"/>.</summary>
    [TemplateMain]
    public int Sn;
}
