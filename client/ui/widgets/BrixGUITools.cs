using Stage;

namespace BrixGame;

/// <summary>What the widgets ask of the game.</summary>
public static class BrixGUITools
{
    /// <summary>Raised once for every text of a template, when it is shown for the first time.</summary>
    public static Action<Text>? OnActChangeTemplateTextLanguage;
}
