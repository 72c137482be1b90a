using BrixEngine.Implement;
using Stage;

namespace BrixGame;

/// <summary>Translates the texts that stand in the templates of screens and widgets, when they are first shown.</summary>
public class TemplateTextMod : BrixModule
{
    private readonly Dictionary<string, string> dictKeyText = [];

    [ForScripts]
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

    /// <summary>Replaces the translations, also in the texts that show one already.</summary>
    [ForScripts]
    public void ParseKeyText(string? text, char split)
    {
        var shown = LazyLoadText.AllLazyLoadTextLoader.Where(entry => entry.Key.Content == Translated(entry.Value)).ToList();
        dictKeyText.Clear();
        ParseTextContent(text, dictKeyText, split);
        foreach (var (element, authored) in shown)
            element.Content = Translated(authored);
    }

    public void OnActChangeTemplateTextLanguage(Text element) => element.Content = Translated(element.Content);

    // A line without a key must not fill every empty label.
    private string Translated(string authored) => authored.Length == 0 ? authored : dictKeyText.GetValueOrDefault(authored, authored);
}
