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
        texts.ParseKeyText("Start\tBegin\\nnow\nOK\tFine\tGood\n", '\t');
        texts.Start();

        Assert.Equal(["Begin\nnow", "start", "", "Fine\tGood"], new[] { "Start", "start", "", "OK" }.Select(Show));

        texts.Dispose();
        Assert.Equal("Start", Show("Start"));
    }

    private static string Show(string authored)
    {
        var label = new SceneObject("label", rect: true).Add<Text>();
        label.Content = authored;
        BrixGUITools.OnActChangeTemplateTextLanguage?.Invoke(label);
        return label.Content;
    }
}
