/*
 * Runs WidgetCheck over a small template and compares the faults it reports with the ones expected
 * from the screen code in this same assembly. Each theory row joins its JSON children into one
 * template, and WidgetCode is given the path of the compiled test assembly. ShopLogic and Row are
 * that screen code: the test creates neither, yet the names they ask for decide the expected
 * faults.
 */
using BrixGame;
using Builder;
using Builder.Widgets;
using Stage;
using Tests.Stage;

namespace Tests.UI;

[Collection("stage")]
public sealed class WidgetCheckTests : StageFixture
{
    private const string Title = """{ "name": "Title", "Text": "Shop" }""", Buy = """{ "name": "Window", "children": [{ "name": "Buy", "Button": true }] }""";

    private const string List = """{ "name": "List", "children": [{ "name": "Template", "children": [{ "name": "Icon", "Image": {} }] }] }""";

    [Theory]
    [InlineData(null, Title, Buy, List)]
    [InlineData("shop:1: ShopLogic asks for \"Title\", which is not there", Buy, List)]
    [InlineData("shop:1: ShopLogic asks for \"Window:Buy\", which is not there", Title, List)]
    [InlineData("shop:1: ShopLogic asks for a Text at \"Title\", which has none", """{ "name": "Title" }""", Buy, List)]
    [InlineData("shop:1: ShopLogic asks for entries with \"Icon\", which no list has in a child \"Template\"", Title, Buy, """{ "name": "List" }""")]
    public void What_a_screen_asks_for_must_stand_in_its_template(string? fault, params string[] children)
    {
        ComponentTypes.Register(typeof(GameUIComponent).Assembly);
        var template = Template.Parse($$"""{ "children": [{{string.Join(",", children)}}] }""", "UI-TestShop");
        var (code, problems) = (new WidgetCode(), new Problems());
        code.Add(typeof(WidgetCheckTests).Assembly.Location);

        // The key must equal the name in ShopLogic's UILogicHandler attribute; "shop" is what the
        // expected messages start with.
        new WidgetCheck(code, problems).Run(new Dictionary<string, (Template, string)> { ["UI-TestShop"] = (template, "shop") });

        Assert.Equal(fault is null ? [] : [fault], problems.Errors);
    }

    [UILogicHandler("UI-TestShop")]
    private sealed class ShopLogic : UILogicBase
    {
        [UIController(ID = "Title")] private readonly GameLabel? title = null;

        public override void OnInit()
        {
            base.OnInit();
            Make<GameButton>("Window:Buy")?.AddClickCallBack(_ => title?.Text = "Sold");
            Make<GameUIContainer>("List")?.EnsureSize<Row>(3);
        }
    }

    private sealed class Row : GameUIComponent
    {
        /// <summary>
        /// Belongs to an entry of the list, so "Icon" is looked for in the list's "Template"; a
        /// bare List gives the last fault above.
        /// </summary>
        protected override void OnInit() => Make<GameImage>("Icon");
    }
}
