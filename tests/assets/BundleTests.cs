using System.Numerics;
using Builder.Models;
using Stage;
using Tests.Stage;

namespace Tests.Content;

[Collection("stage")]
public sealed class BundleTests : StageFixture
{
    public BundleTests() => ComponentTypes.Register(typeof(Signpost).Assembly);

    [Fact]
    public void Assets_come_as_what_they_are_asked_for()
    {
        var bundle = Loading.Open("farm.bundle", new BundleFile()
            .WithPicture("photo.png", 8, 4)
            .WithPicture("icons.png", 64, 32)
            .With("icons.sheet", """{ "picture": "icons.png", "sprites": { "coin.png": [2, 4, 16, 8, 0.5, 0, 1, 2, 3, 4, 200] } }""")
            .With("data.bytes", [0, 255, 13, 10])
            .With("hello.txt", "\uFEFFgrüezi")
            .With("coin.template", """{ "Signpost": { "Label": "A", "Picture": "coin.png" } }"""));

        Assert.Equal(8, Loading.Get<Texture>(bundle, "photo.png").Width);
        Assert.Equal(new Vector2(0.08f, 0.04f), Loading.Get<Sprite>(bundle, "photo", typeof(Sprite)).Size);
        Assert.Equal("grüezi", Loading.Get<TextAsset>(bundle, "hello.txt").Text);
        Assert.Equal([0, 255, 13, 10], Loading.Get<TextAsset>(bundle, "data.bytes").Bytes);

        var coin = Loading.Get<Sprite>(bundle, "coin.png");
        Assert.Equal((new Rect(2, 4, 16, 8), new Vector2(0.5f, 0), new Vector4(1, 2, 3, 4)), (coin.Area, coin.Pivot, coin.Border));
        Assert.Same(coin, Loading.Get<Sprite>(bundle, "coin", typeof(Sprite)));
        Assert.Same(coin, Loading.Get<Template>(bundle, "coin").Create().Get<Signpost>()!.Picture);
    }

    [Fact]
    public void A_template_finds_what_it_names_in_other_open_bundles()
    {
        Loading.Open("icons.bundle", new BundleFile().WithPicture("coin.png", 4, 4).With("shop.template", """{ "children": [{ "name": "till" }] }"""));
        var ui = Loading.Open("ui.bundle", new BundleFile()
            .With("a.template", """{ "Signpost": { "Picture": "coin.png", "Pattern": "b" } }""")
            .With("b.template", """{ "Signpost": { "Pattern": "a" } }"""));

        var a = Loading.Get<Template>(ui, "a").Create().Get<Signpost>()!;
        Frames();

        Assert.Equal(4, a.Picture!.Texture.Width);
        Assert.Equal("a", a.Pattern!.Create().Get<Signpost>()!.Pattern!.Name);
    }

    [Fact]
    public void What_is_loaded_once_is_there_at_once_until_it_is_unloaded()
    {
        var bundle = Loading.Open("farm.bundle", new BundleFile().WithPicture("page.png", 8, 8)
            .With("page.sheet", """{ "picture": "page.png", "sprites": { "a.png": [0, 0, 4, 4, 0.5, 0.5, 0, 0, 0, 0, 100], "b.png": [4, 4, 4, 4, 0.5, 0.5, 0, 0, 0, 0, 100] } }"""));
        var (a, b) = (Loading.Get<Sprite>(bundle, "a.png"), Loading.Get<Sprite>(bundle, "b.png"));
        Assert.True(bundle.Load("a.png").IsDone);
        Assert.Same(a.Texture, b.Texture);

        Assets.Unload(a.Texture);
        Assets.Unload(a);
        Assert.True(b.Texture && b);
        Assert.NotSame(a, Loading.Get<Sprite>(bundle, "a.png"));

        bundle.Unload(withAssets: false);
        Assert.True(b.Texture && b);
        Assert.Equal("farm.bundle: there is no asset \"b.png\"", bundle.Load("b.png").Error);
    }

    [Fact]
    public void Clips_come_by_the_name_of_their_model_and_data_as_the_class_that_it_names()
    {
        var bundle = Loading.Open("farm.bundle", new BundleFile()
            .With("hen.model", ModelCompiler.Compile("bone body 0 0 0\n  ball 1\n\nclip peck 2 loop\n  body turn 0 0 0 0, 0.5 40 0 0\n", "hen.model"))
            .With("ride.asset", """{ "Ride": { "Way": { "Keys": [[0, 1], { "Time": 2, "Value": 5 }] } } }""")
            .With("bad.asset", """{ "Rude": {} }"""));

        Assert.Equal(2, Loading.Get<AnimationClip>(bundle, "hen@peck").Length);
        Assert.Equal(5, Loading.Get<Ride>(bundle, "ride.asset").Way.Evaluate(9));
        Assert.Null(Loading.Wait(bundle.Load("hen@fly")));
        Assert.Null(Loading.Wait(bundle.Load("bad.asset")));
        Assert.Equal(["farm.bundle/hen.model: has no clip \"fly\"", "farm.bundle/bad.asset:1: there is no kind of data \"Rude\""], Problems);
    }

    [Fact]
    public void A_broken_asset_is_named_with_its_reason_and_something_loud_stands_in()
    {
        var bundle = Loading.Open("farm.bundle", new BundleFile()
            .With("torn.png", "GIF89a?").With("cut.png", new BundleFile().WithPicture("x", 64, 64).ToBytes()[..40])
            .With("sign.template", "{ \"Signpost\": {").With("dark.material", """{ "shader": "Farm/Lost" }""")
            .With("shop.template", """{ "Signpost": { "Picture": "lost.png" } }"""));

        Assert.Equal(32, Loading.Get<Sprite>(bundle, "torn.png", typeof(Sprite)).Texture.Width);
        Assert.Equal(32, Loading.Get<Texture>(bundle, "cut.png").Width);
        Assert.NotNull(Loading.Get<Template>(bundle, "sign").Create().GetInChildren<SpriteRenderer>()!.Sprite);
        Assert.IsType<Material>(Loading.Get<Material>(bundle, "dark.material"));
        Assert.NotNull(Loading.Get<Template>(bundle, "shop").Create().Get<Signpost>()!.Picture);

        Assert.Equal(5, Problems.Count);
        Assert.Equal("farm.bundle/torn.png: is no picture", Problems[0]);
        Assert.StartsWith("farm.bundle/sign.template:1: ", Problems[2]);
        Assert.Equal("farm.bundle/dark.material: there is no shader \"Farm/Lost\"", Problems[3]);
        Assert.Equal("farm.bundle/shop.template:1: there is no sprite \"lost.png\"", Problems[4]);
    }

    [Fact]
    public void A_broken_bundle_is_named_with_its_reason()
    {
        var whole = new BundleFile().WithPicture("a.png", 8, 8).ToBytes();
        Assert.Null(Loading.Wait(Bundle.Open(whole[..^10], "torn.bundle")));
        Assert.Null(Loading.Wait(Bundle.Open("/nowhere/lost.bundle")));
        Assert.Equal("torn.bundle: is no bundle or is damaged", Problems[0]);
        Assert.StartsWith("lost.bundle: ", Problems[1]);
    }

    [Fact]
    public void A_scene_that_is_loaded_again_beside_others_takes_the_place_of_the_first()
    {
        Loading.Open("scenes.bundle", new BundleFile().With("yard.scene", """[{ "name": "well" }]"""));
        SceneLoader.Load("yard", SceneLoadMode.Additive);
        Assert.NotNull(Loading.Wait(SceneLoader.Load("yard", SceneLoadMode.Additive)));

        Assert.True(SceneObject.Find("well"));
        Assert.True(SceneLoader.Unload("yard"));
        Assert.Null(SceneObject.Find("well"));
    }

    [Fact]
    public void The_notice_of_a_scene_comes_also_when_it_cannot_be_read()
    {
        Loading.Open("scenes.bundle", new BundleFile().With("bad.scene", "[").With("yard.scene", """[{ "name": "well" }]"""));
        var heard = new List<string>();
        Scenes.Loaded += (s, mode) => heard.Add(s.Name);

        // Asked for in one breath: they end in order.
        SceneLoader.Load("bad", SceneLoadMode.Single);
        SceneLoader.Load("yard", SceneLoadMode.Additive);
        SceneLoader.Load("lost", SceneLoadMode.Additive);
        var last = SceneLoader.Load("lost", SceneLoadMode.Single);
        var yard = SceneLoader.Load("yard", SceneLoadMode.Additive);
        Assert.NotNull(Loading.Wait(yard));

        // Who listens only behind his request hears of one that is at hand, too.
        var again = SceneLoader.Load("yard", SceneLoadMode.Additive);
        Assert.False(again.IsDone);
        Loading.Wait(again);

        Assert.Equal(["bad", "yard", "lost", "yard", "yard"], heard);
        Assert.Equal("lost", Scenes.Active.Name);
        Assert.NotNull(last.Error);
        Assert.True(SceneLoader.Unload("yard"));
        Assert.Null(SceneObject.Find("well"));
    }
}
