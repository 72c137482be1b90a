/*
 * Checks small parts of screens one at a time: layouts, fades, blurs, pop-ups, the tutorial's
 * touch blocking and the Window class. The constructor opens an empty screen, UI-Parts, and most
 * tests hang a template written on the spot under its panel with Put, which also lets two frames
 * pass. They then touch, resize or call the part and read the objects back. The window has 360 x
 * 640 pixels and its canvas 720 x 1280 units, so a pixel is two units and the canvas scale factor
 * is 0.5.
 */
using System.Numerics;
using BrixGame;
using Stage;

namespace Tests.UI;

/// <summary>The small components that templates put on the objects of screens.</summary>
[Collection("stage")]
public sealed class ScreenPartTests : ScreenFixture
{
    /// <summary>
    /// Parent of what Put creates. It fills the screen, so parts with the rect "fill" cover 720 x
    /// 1280 units.
    /// </summary>
    private readonly SceneObject panel;

    public ScreenPartTests()
    {
        AddTemplate("UI-Parts", order: 5);
        Screens.ShowFrame("UI-Parts");
        panel = Screens.GetFrame("UI-Parts")!.SceneObject!.Child("panel")!;
        Frames();
    }

    /// <summary>
    /// The angles are listed in the order of the children. From the centre an odd number starts at
    /// 180 and alternates by whole steps; an even number leaves 180 empty and starts half a step
    /// beside it, at 165 and 195. The other two corners start at 180 and add or subtract the step.
    /// </summary>
    [Theory]
    [InlineData("CenterToBorder", 30, new[] { 180, 210, 150 })]
    [InlineData("CenterToBorder", 30, new[] { 165, 195, 135, 225 })]
    [InlineData("UpperToDown", 90, new[] { 180, 270, 360 })]
    [InlineData("DownToUpper", 90, new[] { 180, 90 })]
    public void Children_fan_out_on_a_circle(string corner, int step, int[] angles)
    {
        var children = string.Join(',', angles.Select(static angle => $$"""{ "name": "{{angle}}", "rect": "center 1 1" }"""));
        var fan = Put($$"""{ "rect": "center 300 300", "CurveLayoutGroup": { "startCorner": "{{corner}}", "AngleStep": {{step}} }, "children": [{{children}}] }""");

        foreach (var angle in angles)
        {
            // Angle 0 points straight down, 90 to the right and 180 up, on a circle with a radius
            // of 200. Each child is named after the angle it should have.
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
            Assert.InRange(Vector3.Distance(new Vector3(sin, -cos, 0) * 200, fan.Child($"{angle}")!.Transform.LocalPosition), 0, 1.5f);
        }
    }

    [Fact]
    public void A_fitter_asks_for_its_contents_size_also_when_that_shrinks()
    {
        var column = Put("""
            {
              "rect": "center 300 600", "VerticalLayoutGroup": { "ControlsHeight": true, "ExpandsHeight": false },
              "children": [{
                "name": "box", "rect": "center 1 1", "LayoutContentSizeFitter": { "VerticalFit": "PreferredSize" }, "VerticalLayoutGroup": { "ExpandsHeight": false },
                "children": [{ "name": "row", "rect": "center 10 80" }]
              }]
            }
            """);
        Assert.Equal(80, column.Child("box")!.Rect!.Size.Y);

        // The box has to report the smaller height to the column above it as well; if it held on
        // to what it had asked for before, it would stay at 80.
        column.Child("box/row")!.Rect!.SizeDelta = new Vector2(10, 30);
        Frames();

        Assert.Equal(30, column.Child("box")!.Rect!.Size.Y);
    }

    [Fact]
    public void A_follower_keeps_both_of_its_limits()
    {
        var pair = Put("""{ "rect": "center 500 400", "children": [{ "name": "model", "rect": "center 500 400" }, { "name": "follower", "rect": "center 1 1", "UIWHAdaptive": { "obj": "model", "maxW": 300, "maxH": 90 } }] }""");

        // Width and height are limited separately. Shrinking 500 x 400 in proportion to a height
        // of 90 would give a width of 112.5 instead of 300.
        Assert.Equal(new Vector2(300, 90), pair.Child("follower")!.Rect!.Size);
    }

    /// <summary>
    /// A page takes 240 + 10 = 250 units and a pixel is two units. Dragging 40 pixels moves 80
    /// units or 0.32 pages, back to page 0; 80 pixels make 0.64, on to page 1; 240 make 1.92, on to
    /// page 2.
    /// </summary>
    [Theory]
    [InlineData(-40, 0)]
    [InlineData(-80, 1)]
    [InlineData(-240, 2)]
    public void A_view_of_pages_comes_to_rest_on_the_nearest(float pixels, int page)
    {
        var view = Put("""
            {
              "rect": "center 250 200", "Image": {}, "ScrollRect": { "Content": "Content", "ScrollsVertically": false }, "ScrollPage": { "page": "Dots/Dot" },
              "children": [
                { "name": "Content", "rect": "left 1000 200", "GridLayoutGroup": { "CellSize": 240, "Spacing": 10 } },
                { "name": "Dots", "rect": "bottom 1 1", "ToggleGroup": true, "children": [{ "name": "Dot", "active": false, "rect": "center 1 1", "Toggle": true }] }
              ]
            }
            """);
        view.Get<ScrollPage>()!.UpdateInfo = true;

        Pointers.Press(0, new Vector2(230, 320));
        Pointers.Move(0, new Vector2(230 + pixels, 320));
        Pointers.Release(0, new Vector2(230 + pixels, 320));
        Frames(90);

        // The content of 1000 units holds four pages with three steps between them, so page 1
        // rests at a third of the way.
        Assert.Equal(page / 3f, view.Get<ScrollRect>()!.HorizontalNormalizedPosition, 0.001f);
        // One dot per page, with only the current one on. The inactive Dot is just the pattern for
        // them and is not found here.
        Assert.Equal(Enumerable.Range(0, 4).Select(each => each == page), view.GetAllInChildren<Toggle>().Select(static dot => dot.IsOn));
    }

    [Fact]
    public void Things_fade_and_grow_in_while_the_game_stands_still()
    {
        // Stops scaled time, so the effects can only get anywhere on unscaled time.
        Time.Scale = 0;
        var note = Put("""{ "rect": "center 100 100", "scale": 2, "UIEffectCrossFadeAlpha": true, "UIEffectCrossFadeScale": true }""");
        // On the screen's root the effect grows the canvas scale factor instead of the transform,
        // and has to end at the 0.5 that the window asks for.
        var canvas = panel.Parent!.Add<UIEffectCrossFadeScale>().Get<Canvas>()!;
        Frames();
        Assert.True(note.Get<CanvasGroup>()!.Alpha < 0.9f && note.Transform.LocalScale.X < 2 && canvas.ScaleFactor < 0.5f);

        Frames(60);

        Assert.Equal((1, new Vector3(2), 0.5f), (note.Get<CanvasGroup>()!.Alpha, note.Transform.LocalScale, canvas.ScaleFactor));
    }

    [Fact]
    public void Dark_screens_are_counted_while_they_are_open_and_no_longer()
    {
        var sheet = Put("""{ "rect": "fill", "UIEffectBlack": { "rootName": "UI-Shop" } }""");
        Assert.Equal(new Vector2(720, 1280), sheet.Child("blackImage")!.Rect!.Size);

        BrixGame.Events.UI.OnFrameOpen.SafeInvoke("UI-Shop");
        // Closing a screen that was never counted must not lower the count of the one that is
        // open.
        BrixGame.Events.UI.onCloseFrame.SafeInvoke("UI-ShopThatNeverOpened");
        Assert.True(UIEffectBlack.IsActiveState);
        // Destroyed without a close event. The part has to take itself off the count, or screens
        // would be held to be dark from then on.
        StageObject.Destroy(sheet);

        Assert.False(UIEffectBlack.IsActiveState);
    }

    [Fact]
    public void A_blurred_backdrop_covers_a_screen_that_is_higher_than_wide()
    {
        var backdrop = Put("""{ "active": false, "rect": "center 10 10", "UIBGConfig": { "m_UIBlur": true } }""");
        var first = GameUIComponent.Make<GameUICompoentExpand>(backdrop, null, null)!;
        first.Visible = true;
        Assert.Equal(new Vector2(720, 1280), backdrop.Rect!.Size);
        // The blurred picture has half the window's pixels each way, 180 x 320 for 360 x 640, and
        // is stretched over the canvas.
        Assert.Equal(new Vector2(180, 320), backdrop.Get<Image>()!.Sprite!.Area.Size);

        first.Dispose();
        var next = GameUIComponent.Make<GameUICompoentExpand>(Put("""{ "active": false, "rect": "fill", "UIBGConfig": { "m_UIBlur": true } }"""), null, null)!;
        next.Visible = true;
        // Dispose of the second backdrop must leave its image with a sprite, even though another
        // backdrop was disposed before it.
        next.Dispose();

        Assert.NotNull(next.GetComponent<Image>()!.Sprite);
    }

    [Fact]
    public void A_blurred_backdrop_frees_its_picture_when_the_window_has_another_size()
    {
        var backdrop = Put("""{ "rect": "fill", "BoxBlurSprite": {} }""").Get<BoxBlurSprite>()!;
        backdrop.OnEnableDraw();
        // Fetched before the resize, because drawing again replaces both and only these references
        // can show that the old ones were destroyed.
        var (target, picture) = (BoxBlurSprite.BlurRenderTexture, backdrop.Sprite!.Texture);

        Window.Resize(400, 640, false);
        Frames();
        backdrop.OnEnableDraw();

        // The new picture is again half as wide as the window: 400 / 2 = 200.
        Assert.Equal((true, true, 200), (target.IsDestroyed, picture.IsDestroyed, backdrop.Sprite!.Texture.Width));
    }

    [Fact]
    public void The_scene_is_sharp_while_the_screen_of_an_open_panel_is_hidden()
    {
        var part = Put("""{ "active": false, "rect": "fill", "UIBGConfig": { "m_GameBlur": true } }""");
        var logic = new UILogicBase();
        var soft = GameUIComponent.Make<GameUICompoentExpand>(part, logic, null)!;
        soft.Visible = true;

        // The widget was made with this logic, so hiding the logic switches the blur off while the
        // widget itself stays visible. Showing it again must therefore bring the blur back.
        logic.OnHide();
        Assert.False(ShaderMod.Instance.IsBlendOn);
        logic.OnShow(null);
        Assert.True(ShaderMod.Instance.IsBlendOn);
        soft.Visible = false;
        Assert.False(ShaderMod.Instance.IsBlendOn);
    }

    /// <summary>
    /// The tap goes to the middle of the named object. Note is 300 high at the top of a screen of
    /// 1280, so the middle of the backdrop is free, and the middle of Note does not lie under its
    /// Close button.
    /// </summary>
    [Theory]
    [InlineData("Backblackimage", false)]
    [InlineData("Note/Close", false)]
    [InlineData("Note", true)]
    public void A_pop_up_is_closed_by_its_button_and_by_a_tap_beside_it(string tapped, bool stays)
    {
        var part = Put("""
            { "rect": "fill", "children": [
              { "name": "Backblackimage", "rect": "fill", "Image": {} },
              { "name": "Note", "rect": "top 400 300", "Image": {}, "children": [{ "name": "Close", "rect": "top-right 60 60", "Image": {}, "Button": true }] }
            ] }
            """);
        var popUp = GameUIComponent.Make<GameUIWithBlackBack>(part, null, null)!;
        // The path to the button is written with colons between the names, beginning below the
        // pop-up's own object.
        popUp.CloseButtonId = "Note:Close";
        Frames();

        Tap(part.Child(tapped)!);

        Assert.Equal(stays, popUp.Visible);
    }

    [Fact]
    public void A_preview_plays_sprites_that_are_loaded_by_their_names_afterwards()
    {
        Sprite[] sprites = [new(new Texture(1, 1), "puff.1"), new(new Texture(1, 1), "puff.2")];
        var shown = new SceneObject().Add<SpriteRenderer>();
        var animation = shown.SceneObject.Add<AnimationImage>();
        animation.FPS = 2;
        animation.ApplaySprite(sprites);
        animation.EditorRun();
        // At 2 FPS a sprite is due after half a second, so 1.2 seconds are more than enough. It is
        // the call of EditorUpdate that takes the picture from the first sprite to the second.
        for (var end = Time.UnscaledNow + 1.2; Time.UnscaledNow < end;)
            Frames();
        Assert.Same(sprites[0], shown.Sprite);
        animation.EditorUpdate();
        Assert.Same(sprites[1], shown.Sprite);

        animation.EditorStop();
        animation.ApplayData();
        Array.ForEach(sprites, sprite => Resources.Add(sprite.Name + ".png", sprite));
        // One name comes twice: the sprites must keep the order of the names with the repetition,
        // and destroying the animation must release both loans of puff.1.png.
        animation.AnimationNames = ["puff.1.png", "puff.2.png", "puff.1.png"];
        animation.LoadAllResource();
        Frames(3);
        Assert.Equal([.. sprites, sprites[0]], animation.Sprites);
        Assert.False(animation.IsPlay);
        animation.Enabled = true;
        Assert.True(animation.IsPlay);

        StageObject.Destroy(animation);
        Assert.Equal(0, Resources.InUseOf("puff.1.png"));
    }

    [Fact]
    public void A_label_stands_over_its_thing_in_the_world()
    {
        // An orthographic size of 3.2 shows 6.4 units on 640 pixels, 100 pixels a unit. The cow at
        // (1, 2) is thus 100 and 200 pixels from the window's centre (180, 320), at (280, 520),
        // and the canvas factor 2 halves that to (140, 260).
        var main = new SceneObject("main") { Tag = "MainCamera" }.Add<Camera>();
        (main.IsOrthographic, main.OrthographicSize) = (true, 3.2f);
        var cow = Template.Parse("""
            { "position": [1, 2, 10], "children": [{ "name": "root", "children": [{
              "name": "canvas", "rect": "center 1 1", "Canvas": { "ScaleFactor": 2 },
              "children": [{ "name": "label", "rect": "bottom-left 10 10", "UIUpdatePositionFromWorld": true }]
            }] }] }
            """, "cow").Create();
        Frames(2);

        var label = cow.Child("root/canvas/label")!;
        Assert.InRange(Vector2.Distance(new Vector2(140, 260), label.Rect!.AnchoredPosition), 0, 0.01f);
        Assert.Equal(LayerDef.UI, label.Layer);
    }

    [Fact]
    public void The_tutorial_finds_what_it_points_at_and_blocks_the_rest_whatever_it_says_meanwhile()
    {
        var row = Put("""
            { "rect": "fill", "children": [
              { "name": "hidden", "active": false, "rect": "fill", "Image": {} },
              { "name": "wheat", "rect": "fill", "Image": {} },
              { "name": "words", "rect": "fill", "AdvancedText": {} },
              { "name": "plain", "rect": "fill", "AdvancedText": {} }
            ] }
            """);
        // The parts are the screen, the names of children, and #0 for the first child that is
        // active, which passes over "hidden". A name that is not found gives null.
        var wheat = GuideUtil.GetUITransformByID("UI-Parts:panel:part:#0")!;
        Assert.Equal("wheat", wheat.Name);
        Assert.Null(GuideUtil.GetUITransformByID("UI-Parts:nothing:#0"));

        // Two blocks on top of each other: the first leaves only wheat touchable, the second
        // nothing. They are lifted in reverse order below, and lifting one must bring back just
        // what it had taken.
        var (first, second) = (GuideUtil.InvalidRaycastTarget(wheat.SceneObject, null), GuideUtil.InvalidRaycastTarget(null, null));
        // A link makes this text want touches while everything is blocked. It must stay blocked
        // until the last block is lifted and be touchable from then on, unlike "plain", which has
        // no link.
        row.GetInChildren<AdvancedText>()!.text = "<url info=shop>Shop</url>";
        Frames(2);
        Assert.Empty(Touchable());
        GuideUtil.ValidateCollider(second);
        Assert.Equal(["wheat"], Touchable());
        GuideUtil.ValidateCollider(first);
        Assert.Equal(["panel", "wheat", "words"], Touchable());

        IEnumerable<string> Touchable() => panel.GetAllInChildren<Graphic>().Where(static graphic => graphic.TakesTouches).Select(static graphic => graphic.Name);
    }

    [Fact]
    public void Raw_samples_sound_the_same_each_time()
    {
        // Four bytes make a sample, so ten bytes give two and the last two are left out. The
        // second call gets the same array and would differ if the first had altered it.
        byte[] bytes = [0x40, 0, 0, 0, 0x80, 0, 0, 0, 1, 2];

        Assert.Equal([0.5f, -1], AudioUtil.ConvertByteToFloat(bytes));
        Assert.Equal([0.5f, -1], AudioUtil.ConvertByteToFloat(bytes));
    }

    [Fact]
    public void Of_the_pages_of_a_screen_one_shows_and_what_is_no_widget_stays()
    {
        var book = Put("""{ "rect": "fill", "children": [{ "name": "first", "rect": "fill" }, { "name": "second", "rect": "fill", "active": false }, { "name": "frame", "rect": "fill" }] }""");
        var logic = new UILogicBase();
        // The result is not needed, but making the widget registers it with the logic, which is
        // why it is hidden below. "frame" is never made a widget and so stays.
        GameUIComponent.Make<GameUIComponent>(book.Child("first")!, logic, null);

        logic.ShowPanelExclusively(GameUIComponent.Make<GameUIComponent>(book.Child("second")!, logic, null));

        Assert.Equal([false, true, true], new[] { "first", "second", "frame" }.Select(name => book.Child(name)!.ActiveSelf));
    }

    [Fact]
    public void A_button_switches_its_target_without_any_code()
    {
        var page = Put("""
            { "rect": "fill", "children": [
              { "name": "hint", "rect": "top 10 10" },
              { "name": "close", "rect": "center 100 100", "Image": {}, "UIButtonActivate": { "target": "hint", "state": false } }
            ] }
            """);

        Tap(page.Child("close")!);

        Assert.False(page.Child("hint")!.ActiveSelf);
    }

    [Fact]
    public void A_window_finds_its_controls_by_a_chain_of_names()
    {
        var page = Put("""{ "rect": "fill", "children": [{ "name": "left", "children": [{ "name": "ok" }] }, { "name": "right", "children": [{ "name": "row", "children": [{ "name": "ok" }] }] }] }""");

        // Two commas in a row do not break the chain: from "right" it still reaches the ok below
        // row, and not the ok below "left", which comes earlier. A name that is not beneath the
        // one before it gives null.
        Assert.Same(page.Child("right")!.Child("row")!.Child("ok"), BrixGame.Window.GetCtrl(page, "right,,ok"));
        Assert.Null(BrixGame.Window.GetCtrl(page, "left,row"));
    }

    [Fact]
    public void Screens_that_were_blanked_twice_still_come_back()
    {
        var layers = Screens.UICamera!.CullingMask;
        Screens.SetCameraCull();
        // A second call must not take the mask of 0 for the one to restore.
        Screens.SetCameraCull();
        Assert.Equal(0, Screens.UICamera.CullingMask);

        Screens.RestoreCameraCull();
        Assert.Equal(layers, Screens.UICamera.CullingMask);
    }

    [Fact]
    public void A_window_finds_its_children_by_name_and_place_and_gives_them_back_when_it_ends()
    {
        Resources.Add("tab", Template.Parse("""{ "children": [{ "name": "row", "children": [{ "name": "ok", "active": false }] }, { "name": "ok" }] }""", "tab"));
        var parent = new BrixGame.Window();
        foreach (var name in (string[])["seeds", "tools", "hens", "cows"])
            BrixEngine.BrixRootCore.ResMgr.GetAsset("tab", (_, tab) => parent.AddChild(new() { SceneObject = (SceneObject)tab!, ResName = "tab", Name = name }));
        Frames(5);
        var tools = parent.GetChildWindow("tools")!;
        Assert.Equal((parent, tools), (tools.ParentWindow, parent.GetChildWindow(1)));
        // An unknown name, a negative place and the place just past the last all give null.
        Assert.All([parent.GetChildWindow("pigs"), parent.GetChildWindow(-1), parent.GetChildWindow(4)], Assert.Null);
        // The search goes into row before it looks at the ok beside it, and finds inactive objects
        // too.
        Assert.Same(tools.SceneObject!.Child("row/ok"), parent.GetCtrl("ok", tools));
        // A window's own name leads to its own object. The parent has no object and does not
        // search its child windows unless one is passed.
        Assert.Equal((tools.SceneObject, null), (tools.GetCtrl("tools"), parent.GetCtrl("ok")));

        // Places close up after a removal: without tools, place 0 is seeds, and hens and cows
        // remain. The unknown name and the place 2, now past the end, do nothing.
        parent.RemoveChild("tools");
        parent.RemoveChild(0);
        parent.RemoveChild("pigs");
        parent.RemoveChild(2);
        Assert.Equal(["hens", "cows"], parent.GetAllChildren().Select(static child => child.Name));
        Assert.Equal((2, false), (Resources.InUseOf("tab"), tools.LocalVisible));

        parent.OnDestroy();
        Assert.Equal((0, 0), (Resources.InUseOf("tab"), parent.ChildCount));
    }

    [Fact]
    public void A_window_switches_all_its_boxes_but_only_when_its_own_switch_changes()
    {
        var page = Put("""{ "BoxCollider": true, "children": [{ "name": "hidden", "active": false, "BoxCollider": true }] }""");
        var boxes = page.GetAllInChildren<BoxCollider>(includeInactive: true);
        // The initializer sets the object before the switch, as the switch works on the boxes of
        // that object, including those on inactive children.
        var window = new BrixGame.Window { SceneObject = page, Enable = false };
        Assert.Equal([false, false], boxes.Select(static box => box.Enabled));

        // Enabled behind the window's back. Setting Enable to the false it already has must not
        // reach the boxes again; the change to true reaches both.
        boxes[0].Enabled = true;
        window.Enable = false;
        Assert.Equal([true, false], boxes.Select(static box => box.Enabled));

        window.Enable = true;
        Assert.Equal([true, true], boxes.Select(static box => box.Enabled));
    }

    [Fact]
    public void A_screen_that_is_hung_into_the_world_lies_on_its_board_without_its_own_camera()
    {
        var eye = Put("""{ "children": [{ "name": "Camera", "active": false, "Camera": true, "AudioListener": true }] }""").Child("Camera")!;
        var frame = Screens.GetFrame("UI-Parts")!;
        var board = new SceneObject("board");

        frame.setParent(board);
        frame.DisableUICamera();

        Assert.Equal((board, new Vector3(0.03f)), (frame.SceneObject!.Parent, frame.Transform!.LocalScale));
        // A rotation can be written as q or as -q, so the absolute value of the dot product is 1
        // when the two are equal.
        Assert.Equal(1, MathF.Abs(Quaternion.Dot(Rotations.FromEuler(0, 90, 90), frame.Transform.LocalRotation)), 0.0001f);
        // Both are switched off on the camera object inside the screen, although that object is
        // inactive.
        Assert.False(eye.Get<Camera>()!.Enabled || eye.Get<AudioListener>()!.Enabled);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_resize_puts_a_screen_on_the_layer_that_was_decided_for_it(bool isShown)
    {
        var frame = Screens.GetFrame("UI-Parts")!;
        if (!isShown)
            Screens.HideFrame("UI-Parts");
        Frames(5);
        // Puts the screen on the wrong layer for its state, so that OnResize has to go by what was
        // decided and not by the layer it finds.
        frame.SceneObject!.Layer = isShown ? BrixGame.Window.UI_HideLayer : LayerDef.UI;

        frame.OnResize();
        Frames(5);
        Assert.Equal(isShown, frame.Visible);

        // Once more, since the first resize must not have changed the decision.
        frame.OnResize();
        Frames(5);
        Assert.Equal(isShown, frame.Visible);
    }

    [Fact]
    public void The_blur_is_put_on_the_main_camera_once_and_anew_on_the_next_scenes()
    {
        // Without a main camera there is nothing to put the filter on, and the result is null.
        Assert.Null(UIEffectBlur.Blurry);
        for (var scene = 0; scene < 2; scene++)
        {
            var eye = new SceneObject("eye") { Tag = "MainCamera" };
            eye.Add<Camera>();

            // Reading the property adds the filter when it is missing, so a second read must
            // return the same one and not add another.
            Assert.Same(UIEffectBlur.Blurry, UIEffectBlur.Blurry);
            Assert.Same(UIEffectBlur.Blurry, Assert.Single(eye.GetAll<BlurFilter>()));
            // Destroyed at once, so that in the next round the new camera is the only main camera
            // and a remembered filter would belong to a dead object.
            StageObject.DestroyNow(eye);
        }
    }

    /// <summary>
    /// Fractions are cut off, not rounded: 59.9 shows 59. 3725 is 3600 + 2 * 60 + 5, and 100 hours
    /// neither wrap into days nor lose their third digit.
    /// </summary>
    [Theory]
    [InlineData(59.9f, "00:00:59")]
    [InlineData(3600, "01:00:00")]
    [InlineData(3725, "01:02:05")]
    [InlineData(360000, "100:00:00")]
    public void A_clock_shows_whole_seconds_and_any_number_of_hours(float seconds, string text) => Assert.Equal(text, UiKitUtils.formatSecondToTime24(seconds));

    private SceneObject Put(string template)
    {
        var part = Template.Parse(template, "part").Create(panel);
        // The fixed name lets paths such as UI-Parts:panel:part:#0 find it. The frames after it
        // give layouts and components time to do their work before the caller looks.
        part.Name = "part";
        Frames(2);
        return part;
    }
}
