/*
 * Checks that labels are translated through the static BrixGUITools callback, which
 * TemplateTextMod serves between Start and Dispose, and that copies of a label follow a change of
 * language.
 */
using BrixGame;
using Stage;
using Tests.Stage;

namespace Tests.Core;

[Collection("stage")]
public class TemplateTextTests : StageFixture
{
    [Fact]
    public void A_label_is_translated_when_it_is_first_shown()
    {
        var texts = new TemplateTextMod();
        // The written \n becomes a line break, the line with an empty key is dropped, and only the
        // first tab separates, so OK yields "Fine\tGood". Keys are case-sensitive: "start" stays
        // as it is.
        texts.ParseKeyText("Start\tBegin\\nnow\n\tstray\nOK\tFine\tGood\n", '\t');
        texts.Start();

        Assert.Equal(["Begin\nnow", "start", "", "Fine\tGood"], new[] { "Start", "start", "", "OK" }.Select(Show));

        texts.Dispose();
        Assert.Equal("Start", Show("Start"));
    }

    [Fact]
    public void Copies_of_a_translated_text_change_their_language_with_it()
    {
        var texts = new TemplateTextMod();
        texts.ParseKeyText("Load\tLoad", '\t');
        texts.Start();
        // Inactive until text and flag are set, so that SetActive is the first showing.
        var row = new SceneObject("row", active: false, rect: true);
        (row.Add<LazyLoadText>().Content, row.Get<LazyLoadText>()!.NeedCheckText) = ("Load", true);
        row.SetActive(true);
        SceneObject[] rows = [row, row.Clone(), row.Clone().Clone()];

        var shown = new List<string>();
        foreach (var language in (string[])["Load\t装船", "Load\tLoad"])
        {
            // Returning from 装船 to Load works only if a copy keeps the key and not just the text
            // shown.
            texts.ParseKeyText(language, '\t');
            shown.AddRange(rows.Select(static row => row.Get<LazyLoadText>()!.Content));
        }

        texts.Dispose();
        Assert.Equal(["装船", "装船", "装船", "Load", "Load", "Load"], shown);
    }

    private static string Show(string authored)
    {
        var label = new SceneObject("label", rect: true).Add<Text>();
        label.Content = authored;
        BrixGUITools.OnActChangeTemplateTextLanguage?.Invoke(label);
        return label.Content;
    }
}
