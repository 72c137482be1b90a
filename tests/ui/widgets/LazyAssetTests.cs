/*
 * Checks components that fetch pictures by name and must hand them back when they no longer show
 * them, and a text that is translated when it becomes active. The constructor replaces the global
 * load hook with a list of open requests and the release hook with a count per name. Answer then
 * delivers a picture whenever a test wants, in any order. A count of 1 means the picture is held,
 * 0 that it was given back, and a negative one that it was given back too often. Dispose clears
 * both hooks, as they are static.
 */
using BrixGame;
using Stage;

namespace Tests.UI;

[Collection("stage")]
public sealed class LazyAssetTests : WidgetFixture
{
    private readonly List<(string Name, Action<string, StageObject?> Answer)> requests = [];
    private readonly Dictionary<string, int> uses = [];

    public LazyAssetTests()
    {
        BrixGUITools.GetAssetAction = (name, answer, _) => requests.Add((name, answer));
        // The indexer throws for a name that was never answered, so giving back something that
        // never came does not pass as a count of -1.
        BrixGUITools.ReleaseAssetAction = (name, _) => uses[name]--;
    }

    public override void Dispose()
    {
        BrixGUITools.GetAssetAction = null;
        BrixGUITools.ReleaseAssetAction = null;
        base.Dispose();
    }

    [Fact]
    public void An_image_shows_its_sprite_while_it_is_active_and_gives_everything_back()
    {
        var image = Add<LazyLoadImage>(Root, "icon");
        image.SpriteName = "egg.png";
        image.LoadSprite();
        Assert.Same(LazyLoaders.emptySprite, image.Sprite);
        Answer("egg.png");
        Assert.Equal("egg.png", image.Sprite!.Name);

        image.SceneObject.SetActive(false);
        // Hiding releases the sprite, so showing the image again takes a new request and a new
        // answer.
        Assert.Equal(0, uses["egg.png"]);
        image.SceneObject.SetActive(true);
        Answer("egg.png");
        Assert.Equal(1, uses["egg.png"]);

        image.SpriteName = "hen.png";
        image.LoadSprite();
        // The answer comes after the object is gone, so the sprite has to be released on arrival.
        StageObject.DestroyNow(image.SceneObject);
        Answer("hen.png");
        Assert.All(uses.Values, static count => Assert.Equal(0, count));
    }

    [Fact]
    public void An_image_that_has_a_sprite_already_asks_only_for_another_name()
    {
        var image = Build(Root.SceneObject, "icon").Add<LazyLoadImage>();
        // Inactive while sprite and name are set, because activation is when the image decides
        // whether to ask.
        image.SceneObject.SetActive(false);
        (image.Sprite, image.SpriteName) = (new Sprite(Texture.White), "egg.png");
        image.SceneObject.SetActive(true);
        Assert.Empty(requests);

        image.SceneObject.SetActive(false);
        image.SpriteName = "hen.png";
        image.SceneObject.SetActive(true);
        Assert.Equal("hen.png", Assert.Single(requests).Name);
    }

    [Fact]
    public void A_mesh_shows_its_named_texture_in_its_order_and_gives_back_what_comes_too_late()
    {
        // Made inactive so that name and order are in place before activation starts the loading.
        var skin = new SceneObject("sail", active: false).Add<SkinnedMeshRenderer>();
        var loader = skin.SceneObject.Add<CombineMeshTexture>();
        (loader.MainTextureName, loader.sortingOrder) = ("sail.png", 7);
        skin.SceneObject.SetActive(true);
        Answer("sail.png");
        skin.TellBeforeDraw();
        Assert.True(skin.Values!.TryGet(ShaderProperty.MainTex, out Texture? shown));
        Assert.NotSame(LazyLoaders.emptySprite.Texture, shown);
        Assert.Equal(7, skin.SortingOrder);

        skin.SceneObject.SetActive(false);
        skin.SceneObject.SetActive(true);
        StageObject.DestroyNow(skin.SceneObject);
        Answer("sail.png");
        // Two answers came in all, one before hiding and one after destruction, so 0 needs a
        // release for each.
        Assert.Equal(0, uses["sail.png"]);
    }

    [Fact]
    public void A_name_that_is_never_answered_blocks_no_other()
    {
        var image = Add<LazyLoadImage>(Root, "icon");
        var loaded = new List<string>();
        image.OnLoaded = loaded.Add;
        foreach (var name in (string[])["missing.png", "", "egg.png", "hen.png"])
        {
            image.SpriteName = name;
            image.LoadSprite();
        }

        // The older answer comes last.
        Answer("hen.png");
        Answer("egg.png");

        Assert.Equal("hen.png", image.Sprite!.Name);
        Assert.Equal(["hen.png"], loaded);
        // The late egg.png is released without being shown or reported. The request for
        // missing.png stays open and holds nothing up.
        Assert.Equal((0, 1), (uses["egg.png"], uses["hen.png"]));
    }

    [Fact]
    public void A_sprite_of_the_scene_follows_its_name()
    {
        var picture = new SceneObject("tree").Add<SpriteRenderer>();
        var loader = picture.SceneObject.Add<LazySpriteRendererLoader>();
        (loader.SpriteRenderer, loader.SpriteName) = (picture, "missing.png");
        loader.SpriteName = "egg.png";
        Answer("egg.png");
        Assert.Equal("egg.png", picture.Sprite!.Name);

        loader.SpriteName = "hen.png";
        // The old sprite goes back as soon as the name changes, before the new one has come.
        Assert.Equal(0, uses["egg.png"]);
        StageObject.DestroyNow(picture.SceneObject);
        Answer("hen.png");
        Assert.Equal(0, uses["hen.png"]);
    }

    [Fact]
    public void One_sprite_for_an_image_and_a_renderer_is_given_back_once()
    {
        var loader = Add<LazyImageLoader>(Root, "both");
        (loader.Image, loader.SpriteRenderer) = (loader.SceneObject.Add<Image>(), loader.SceneObject.Add<SpriteRenderer>());
        loader.SpriteName = "egg.png";
        loader.Reload();
        Answer("egg.png");
        Assert.Same(loader.Image.Sprite, loader.SpriteRenderer.Sprite);

        loader.SpriteName = "";
        // Both targets share one use of the sprite, so a release for each target would bring the
        // count to -1.
        Assert.Equal(0, uses["egg.png"]);
        Assert.Same(LazyLoaders.emptySprite, loader.Image.Sprite);
    }

    [Fact]
    public void An_animation_starts_when_all_its_pictures_are_there()
    {
        var loader = Add<LazyImageLoader>(Root, "film");
        var film = loader.SceneObject.Add<AnimatedImage>();
        (film.Enabled, film.FPS, loader.AnimatedImage, loader.AnimatedImageNames) = (false, 10, film, ["a.png", "b.png", "a.png"]);
        loader.Reload();
        // a.png is named twice and asked for twice. Two answers out of three must not start the
        // film.
        Answer("a.png");
        Answer("a.png");
        Assert.False(film.ResourceLoadEnd || film.Enabled);
        Answer("b.png");
        Assert.True(film.ResourceLoadEnd && film.Enabled);

        // At 10 pictures and 30 frames a second each picture lasts three frames. Starting one
        // frame in, every third frame shows b.png, then the second a.png, then the first a.png
        // again after the wrap.
        Frames(1);
        var shown = new List<string>();
        for (var i = 0; i < 3; i++)
        {
            Frames(3);
            shown.Add(film.Sprite!.Name);
        }

        Assert.Equal(["b.png", "a.png", "a.png"], shown);
        StageObject.DestroyNow(loader.SceneObject);
        Assert.All(uses.Values, static count => Assert.Equal(0, count));
    }

    [Fact]
    public void A_change_of_scenes_asks_again_for_what_has_not_come()
    {
        var image = Add<LazyLoadImage>(Root, "icon");
        image.SpriteName = "egg.png";
        image.LoadSprite();
        // Without its open request the image can get its sprite only by asking anew. It must do so
        // after a scene change, but only as long as the sprite is missing.
        requests.Clear();
        Scenes.TellLoaded(Scenes.Active, SceneLoadMode.Additive);
        Answer("egg.png");
        Assert.Equal("egg.png", image.Sprite!.Name);

        Scenes.TellLoaded(Scenes.Active, SceneLoadMode.Additive);
        Assert.Empty(requests);
    }

    [Fact]
    public void A_text_is_translated_once()
    {
        // Appending makes a second translation visible as a second mark. The dictionary keeps the
        // text from before the translation.
        BrixGUITools.OnActChangeTemplateTextLanguage = static text => text.Content += "!";
        var text = new SceneObject("label", Root.SceneObject, active: false, rect: true).Add<LazyLoadText>();
        (text.Content, text.NeedCheckText) = ("Start", true);
        for (var i = 0; i < 2; i++)
        {
            text.SceneObject.SetActive(true);
            text.SceneObject.SetActive(false);
        }

        BrixGUITools.OnActChangeTemplateTextLanguage = null;
        Assert.Equal("Start!", text.Content);
        Assert.Equal("Start", LazyLoadText.AllLazyLoadTextLoader[text]);
        StageObject.DestroyNow(text.SceneObject);
        Assert.Empty(LazyLoadText.AllLazyLoadTextLoader);
    }

    [Fact]
    public void What_was_loaded_for_an_object_that_was_never_shown_is_given_back_too()
    {
        var hidden = new SceneObject("panel", Root.SceneObject, active: false, rect: true);
        var (image, loader, film) = (hidden.Add<LazyLoadImage>(), hidden.Add<LazyImageLoader>(), hidden.Add<AnimationImage>());
        (image.SpriteName, loader.Image, loader.SpriteName, film.AnimationNames) = ("egg.png", Add<Image>(Root, "icon"), "hen.png", ["cow.png"]);
        image.LoadSprite();
        loader.LoadSprite();
        film.LoadAllResource();
        var mesh = hidden.Add<CombineMeshTexture>();
        mesh.MainTextureName = "sail.png";
        mesh.LoadSprite();
        foreach (var name in (string[])["egg.png", "hen.png", "cow.png", "sail.png"])
            Answer(name);

        // Destroy, unlike DestroyNow, needs a frame to take effect. The loader's Image sits on
        // another object that lives on, yet its sprite is due back as well.
        StageObject.Destroy(hidden);
        Frames();

        Assert.Equal([0, 0, 0, 0], uses.Values);
    }

    [Theory]
    [InlineData("hen.png")]
    [InlineData("egg.png", "hen.png", "egg.png", "cow.png")]
    public void An_animation_that_gets_other_names_while_the_first_are_loading_shows_only_those(params string[] names)
    {
        var film = Add<AnimationImage>(Root, "film");
        film.AnimationNames = ["cow.png", "hen.png", "cat.png"];
        film.LoadAllResource();
        film.AnimationNames = names;
        film.LoadAllResource();
        // Works from the newest request back, so pictures of the first set can arrive after the
        // newer ones and must not replace them. Answer removes a request each time, which ends the
        // loop.
        while (requests is [.., var last])
            Answer(last.Name);

        Assert.True(film.ResourceLoadEnd);
        Assert.Equal(names, film.Sprites.Select(static sprite => sprite!.Name));
        StageObject.DestroyNow(film.SceneObject);
        Assert.All(uses.Values, static count => Assert.Equal(0, count));
    }

    [Fact]
    public void Targets_that_the_template_has_filled_ask_for_nothing()
    {
        var thing = new SceneObject("all", Root.SceneObject, active: false, rect: true);
        var loader = thing.Add<LazyImageLoader>();
        (loader.RawImage, loader.AdvancedText, loader.Button) = (thing.Add<RawImage>(), thing.Add<AdvancedText>(), thing.Add<Button>());
        (loader.RawImage.Source, loader.AdvancedText.ImageFont, loader.Button.PressedSprite) = (Texture.White, thing.Add<ImageFont>(), new Sprite(Texture.White));
        (loader.RawImageName, loader.ImageFontName, loader.ButtonPressedName) = ("map.png", "digits", "pressed.png");

        // Three names are set, but each target already has its picture or font, so activation has
        // nothing to ask for.
        thing.SetActive(true);

        Assert.Empty(requests);
    }

    [Fact]
    public void A_loader_that_lets_go_while_hidden_gives_all_back_and_its_animation_waits_for_its_pictures_again()
    {
        var loader = Add<LazyImageLoader>(Root, "film");
        var film = loader.SceneObject.Add<AnimatedImage>();
        loader.SpriteRenderer = loader.SceneObject.Add<SpriteRenderer>();
        (loader.HideRelease, loader.AnimatedImage, loader.AnimatedImageNames, loader.SpriteName) = (true, film, ["a.png", "b.png"], "egg.png");
        loader.Reload();

        for (var showing = 0; showing < 2; showing++)
        {
            // In the second round this shows that hiding has also reset the flag, so the film
            // waits for both pictures again.
            Assert.False(film.ResourceLoadEnd);
            while (requests is [var first, ..])
                Answer(first.Name);
            Assert.Equal((true, "b.png", "egg.png"), (film.ResourceLoadEnd, film.Sprites[1].Name, loader.SpriteRenderer.Sprite!.Name));

            loader.SceneObject.SetActive(false);
            Assert.Equal([0, 0, 0], uses.Values);
            loader.SceneObject.SetActive(true);
        }
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 50)]
    public void A_picture_takes_its_own_size_at_once_and_later_ones_only_when_that_is_asked_for(bool isAsked, float laterWidth)
    {
        var image = Add<LazyLoadImage>(Root, "icon", width: 50, height: 50);
        var picture = GameUIComponent.Make<GameImage>(image.SceneObject, null, null)!;
        var rect = image.SceneObject.Rect!;
        picture.Sprite = "egg.png";
        Answer("egg.png");

        // Set only after the first sprite has come, so that one takes its native width of 1 either
        // way. The width is then put back to 50, and only a second resize brings it to 1 again.
        picture.NeedSetNativeSize = isAsked;
        Assert.Equal(1, rect.Size.X);

        rect.SizeDelta = new(50);
        picture.Sprite = "hen.png";
        Answer("hen.png");
        Assert.Equal(laterWidth, rect.Size.X);
    }

    private void Answer(string name)
    {
        // Takes the oldest open request of that name. Without one the index is -1 and the next
        // line throws, so each answer also proves that the name was asked for.
        var at = requests.FindIndex(request => request.Name == name);
        var answer = requests[at].Answer;
        requests.RemoveAt(at);
        // Removal and counting come before the call: the receiver may release at once, which needs
        // the entry, or ask again, which changes the list.
        uses[name] = uses.GetValueOrDefault(name) + 1;
        answer(name, new Sprite(new Texture(1, 1, new byte[4]), name));
    }
}
