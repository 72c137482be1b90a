using BrixEngine.Implement;
using Stage;

namespace BrixGame;

/// <summary>Translates the texts that stand in the templates of screens and widgets, when they are first shown.</summary>
public class TemplateTextMod : BrixModule
{
    private readonly Dictionary<string, string> dictKeyText = [];

    public static TemplateTextMod Instance => field ??= new TemplateTextMod();

    /// <summary>Adds pairs of authored and translated texts to a table.</summary>
    public static void ParseTextContent(string? text, Dictionary<string, string> table, char split) => KeyTexts.Read(text, split, table);

    public override void Start()
    {
        base.Start();
        BrixGUITools.OnActChangeTemplateTextLanguage -= OnActChangeTemplateTextLanguage;
        BrixGUITools.OnActChangeTemplateTextLanguage += OnActChangeTemplateTextLanguage;
    }

    public override void Dispose()
    {
        base.Dispose();
        BrixGUITools.OnActChangeTemplateTextLanguage -= OnActChangeTemplateTextLanguage;
    }

    /// <summary>Replaces the translations.</summary>
    [ForScripts]
    public void ParseKeyText(string? text, char split)
    {
        dictKeyText.Clear();
        ParseTextContent(text, dictKeyText, split);
    }

    public void OnActChangeTemplateTextLanguage(Text element)
    {
        if (dictKeyText.TryGetValue(element.Content, out var translation))
            element.Content = translation;
    }
}
