/*
 * Checks the way from JSON text to living objects. Most tests parse a template, create an instance
 * and read its Signpost components or its rectangles; the nested one runs the expander and the
 * compiler by hand. Mistakes in the content end up in Problems while the object is still created,
 * whereas text that is no valid data throws an AssetException.
 */
using System.Numerics;
using Stage;
using Tests.Stage;

namespace Tests.Content;

/// <summary>
/// Tests of one xUnit collection do not run at the same time, which matters because the stage keeps
/// static state such as the registered component types.
/// </summary>
[Collection("stage")]
public sealed class TemplateTests : StageFixture
{
    /// <summary>
    /// Templates name components by their type name, so Signpost has to be registered before a
    /// template that uses it is parsed.
    /// </summary>
    public TemplateTests() => ComponentTypes.Register(typeof(Signpost).Assembly);

    [Fact]
    public void A_template_gives_its_instances_all_kinds_of_values()
    {
        // The text also has trailing commas and a comment, which the parser has to accept. "Board"
        // and "Lamp" point to children that are declared further down.
        var sign = Template.Parse("""
            {
              "layer": "ui", "tag": "sign", "position": [1, 2, 3], "rotation": [0, 90, 0], "scale": 2,
              "Signpost": {
                "Label": "To the harbour", "Height": 2.5, "Arms": 3, "Side": "Right", "Paint": "#ff8000", "Spot": [4, 5],
                "layers": ["ui", "Default"], "secret": 7, "Limit": 9,
                "Names": ["a", "b"], "Numbers": [1, 2.5],
                "Routes": [{ "To": "harbour", "Points": [[1, 2, 3], [4, 5, 6]] }, { "To": "mill", "Stop": "board" }],
                "Board": "board", "Lamp": "board/lamp",
              },
              "children": [
                { "name": "board", "active": false, "children": [{ "name": "lamp", "Signpost": "Lamp" }] },  // off by day
              ]
            }
            """, "sign").Create();

        var post = sign.Get<Signpost>()!;
        Assert.Empty(Problems);
        // The template gives no name to its root, so the object takes the one passed to Parse.
        Assert.Equal(("sign", "sign", LayerDef.UI), (sign.Name, sign.Tag, sign.Layer));
        Assert.Equal(new Vector3(1, 2, 3), sign.Transform.LocalPosition);
        // Turning by 90 degrees about Y brings the forward direction from +Z to +X.
        Assert.True(Vector3.Distance(Vector3.UnitX, sign.Transform.Forward) < 1e-5f);
        Assert.Equal(("To the harbour", 2.5f, 3, Side.Right), (post.Label, post.Height, post.Arms, post.Side));
        Assert.Equal(new Color(1, 128 / 255f, 0), post.Paint);
        // The two layer names become one mask with the bits 15 and 0: 32768 + 1 = 32769.
        Assert.Equal((new Vector2(4, 5), 1 << 15 | 1, 7, 9), (post.Spot, post.layers, post.Secret, post.Limit));
        Assert.Equal(["a", "b"], post.Names);
        Assert.Equal([1, 2.5f], post.Numbers);
        Assert.Equal(new Vector3(4, 5, 6), post.Routes[0].Points[1]);
        Assert.Same(sign.Child("board"), post.Board);
        Assert.Same(post.Board, post.Routes[1].Stop);
        Assert.False(post.Board!.ActiveSelf);
        Assert.Same(sign.Child("board/lamp")!.Get<Signpost>(), post.Lamp);
        Assert.Equal("Lamp", post.Lamp!.Label);
        // The lamp names no layer of its own; it has the one of the root.
        Assert.Equal(LayerDef.UI, post.Lamp.SceneObject.Layer);
    }

    [Fact]
    public void Components_wake_when_the_whole_instance_stands_and_share_nothing()
    {
        var template = Template.Parse("""{ "Signpost": { "Names": ["x"], "Board": "late" }, "children": [{ "name": "late", "Signpost": "there" }] }""", "sign");
        var (first, second) = (template.Create().Get<Signpost>()!, template.Create().Get<Signpost>()!);

        first.Names.Add("y");

        // The root's OnCreate could read the label of its child, so the values of the whole tree
        // were set before the first component woke.
        Assert.Equal("there", first.SeenOnCreate);
        // The "y" went only into the first instance's list; a list shared through the template
        // would show it here too.
        Assert.Equal(["x"], second.Names);
        Assert.NotSame(first.Board, second.Board);
    }

    /// <summary>
    /// The parent reaches from -400 to 400 and from -300 to 300, and x and y are the expected
    /// middle. "top 200 80 0 -20" gives y = 300 - 40 - 20 = 240. "fill 10 20 30 40" takes left,
    /// bottom, right and top: the width is 800 - 10 - 30 = 760 and the middle (-390 + 370) / 2 =
    /// -10. "fill-bottom 60 5 100 20" is height, distance from the edge, left and right: y = -300 +
    /// 5 + 30 = -265.
    /// </summary>
    [Theory]
    [InlineData("center 200 80", 0, 0, 200, 80)]
    [InlineData("top 200 80 0 -20", 0, 240, 200, 80)]
    [InlineData("bottom-right 100 50 -10 10", 340, -265, 100, 50)]
    [InlineData("fill", 0, 0, 800, 600)]
    [InlineData("fill 10", 0, 0, 780, 580)]
    [InlineData("fill 10 20 30 40", -10, -10, 760, 540)]
    [InlineData("fill-top 60", 0, 270, 800, 60)]
    [InlineData("fill-bottom 60 5 100 20", 40, -265, 680, 60)]
    [InlineData("fill-right 50 10", 365, 0, 50, 600)]
    public void Rectangles_have_a_short_form(string rect, float x, float y, float width, float height)
    {
        // The same rectangle stands here with and without a pivot, because a pivot must not shift
        // the area that the short form describes.
        var panel = Template.Parse($$"""{ "rect": "center 800 600", "children": [{ "rect": "{{rect}}", "pivot": 0.5 }, { "rect": "{{rect}}" }] }""", "panel").Create();
        Assert.Empty(Problems);
        foreach (var child in panel.Transform)
        {
            var corners = new Vector3[4];
            ((RectTransform)child).WorldCorners(corners);
            // Corners 0 and 2 lie diagonally opposite, so their difference is the size and their
            // mean the middle.
            Assert.Equal(new Vector3(width, height, 0), corners[2] - corners[0]);
            Assert.Equal(new Vector3(x, y, 0), (corners[0] + corners[2]) / 2);
        }
    }

    [Fact]
    public void Nested_templates_take_changes_at_any_depth()
    {
        var files = new Dictionary<string, string>
        {
            ["button"] = """{ "rect": "center 200 80", "Signpost": { "Label": "OK", "Arms": 1 }, "children": [{ "name": "icon", "Signpost": "coin" }, { "name": "badge" }] }""",
            ["buy"] = """{ "template": "button", "Signpost": { "Arms": 2 }, "set": { "icon": { "Signpost": { "Arms": 5 } } } }""",
            ["shop"] = """{ "children": [{ "template": "buy", "name": "first", "Signpost": "Buy", "set": { "badge": null }, "children": [{ "name": "more" }] }, { "template": "buy" }] }""",
        };
        var problems = new List<string>();
        // The expander gets its templates by name from this function, which answers null for a
        // name that is not there.
        var expander = new TemplateExpander(name => files.TryGetValue(name, out var json) ? DataNode.Parse(json, name) : null, problems);
        // Through text, as bundles hold it.
        var data = DataNode.Parse(expander.Expand(DataNode.Parse(files["shop"], "shop")).ToJson(), "shop");
        var shop = TemplateCompiler.Compile(data, "shop", problems).Create();

        Assert.Empty(problems);
        var first = shop.Child("first")!;
        // The outermost word wins: "Buy" from the shop replaces "OK", and 2 from "buy" replaces
        // the 1 of "button".
        Assert.Equal(("Buy", 2), (first.Get<Signpost>()!.Label, first.Get<Signpost>()!.Arms));
        // The null under "set" removed the badge, and the child added by the shop comes after
        // those of the template.
        Assert.Equal(["icon", "more"], Names(first));
        // "set" changes single values: Arms becomes 5 while the label "coin" from "button" stays.
        Assert.Equal(("coin", 5), (first.Child("icon")!.Get<Signpost>()!.Label, first.Child("icon")!.Get<Signpost>()!.Arms));
        // The second entry has no name and is found under that of its template. It still has its
        // badge, as the removal concerned only "first".
        Assert.Equal("OK", shop.Child("buy")!.Get<Signpost>()!.Label);
        Assert.NotNull(shop.Child("buy/badge"));
    }

    [Theory]
    [InlineData("{\n\"Signpots\": {} }", "sign:2: there is no component \"Signpots\"")]
    [InlineData("{\n\"Signpost\": {\n\"Lable\": 1 } }", "sign:3: Signpost has no value \"Lable\" (Enabled, Label, Paint, secret, Height, Arms, Side, Spot, layers, Limit, Names, Numbers, Routes, Board, Lamp, Picture, Pattern)")]
    [InlineData("{ \"Signpost\": { \"Arms\": 1.5 } }", "sign:1: 1.5 is no whole number")]
    [InlineData("{ \"Signpost\": { \"Side\": \"Up\" } }", "sign:1: \"Up\" is no Side (Left, Right)")]
    [InlineData("{ \"Signpost\": { \"Board\": \"bord\" } }", "sign:1: there is no object \"bord\"")]
    [InlineData("{ \"Signpost\": { \"Lamp\": \"board\" }, \"children\": [{ \"name\": \"board\" }] }", "sign:1: \"board\" has no Signpost")]
    [InlineData("{ \"layer\": \"uii\" }", "sign:1: there is no layer \"uii\"")]
    public void What_is_wrong_is_told_with_its_line_and_left_out(string json, string problem)
    {
        Assert.NotNull(Template.Parse(json, "sign").Create());
        Assert.Equal(problem, Assert.Single(Problems));
    }

    /// <summary>
    /// The second key is the one reported when a key is repeated. In the last row only the file's
    /// name is demanded, not a line.
    /// </summary>
    [Theory]
    [InlineData("{\n  \"a\": }", "sign:2: ")]
    [InlineData("{ \"a\": 1,\n \"a\": 2 }", "sign:2: \"a\" stands here twice")]
    [InlineData("", "sign")]
    public void A_file_that_is_no_data_is_refused_with_its_line(string json, string start) =>
        Assert.StartsWith(start, Assert.Throws<AssetException>(() => DataNode.Parse(json, "sign")).Message);

    private static List<string> Names(SceneObject parent)
    {
        var names = new List<string>();
        foreach (var child in parent.Transform)
            names.Add(child.Name);
        return names;
    }
}
