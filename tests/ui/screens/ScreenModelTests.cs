/*
 * Checks models, effects, actors and shared pictures inside an open screen: their sorting orders,
 * what hiding does to them, and that borrowed assets go back unchanged. The constructor opens
 * UI-Stand, and most tests make their widgets on its panel through the logic that ShowFrame
 * returned. Assets arrive some frames after they are asked for, so a test chooses by its calls to
 * Frames whether something happens before or after the arrival. InUseOf then tells how many
 * instances of an asset are still lent out.
 */
using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using BrixGame;
using Stage;

namespace Tests.UI;

/// <summary>Models, effects and actors that stand in screens.</summary>
[Collection("stage")]
public sealed class ScreenModelTests : ScreenFixture
{
    private readonly UILogicBase logic;

    public ScreenModelTests()
    {
        (BrixRoot.SceneImp, BrixRoot.BrixQualityMgr) = (new BrixGameScene(), new BrixQualityMgr());
        AddTemplate("UI-Stand", order: 50);
        UILogicFact.RegUILogic("UI-Stand", typeof(UILogicBase));
        logic = Screens.ShowFrame("UI-Stand")!;
        Resources.Add("pig", Template.Parse("""{ "MeshRenderer": true, "children": [{ "name": "hat", "MeshRenderer": { "SortingOrder": 3 } }] }""", "pig"));
        Resources.Add(
            "sparks",
            Template.Parse(
                """{ "children": [{ "name": "a", "ParticleSystem": { "StartSize": 3, "SortingOrder": 4 }, "TrailRenderer": { "SortingOrder": 5 } }] }""",
                "sparks"));
        // Set last, because the screen above has to be there at once, while pig and sparks must
        // come late. The Frames(5) in the tests outlasts this delay.
        Resources.Delay = static () => 3;
    }

    public override void Dispose()
    {
        // The base destroys the screens first, so that their widgets still have a scene while they
        // close.
        base.Dispose();
        BrixRoot.SceneImp = null!;
    }

    [Fact]
    public void A_model_stands_above_its_canvas_and_goes_back_as_it_came()
    {
        var model = LoadPig();
        model.Scale = new Vector3(80);
        Frames(5);
        // Kept from here on, because the model no longer leads to them once it is disposed.
        var renderers = model.Renderers;
        // The canvas order is added to the renderer's own: 50 + 0 for the pig and 50 + 3 for its
        // hat.
        Assert.Equal([50, 53], renderers.Select(static renderer => renderer.SortingOrder));
        Assert.Equal((53, new Vector3(80)), (model.MaxSortingOrder, model.Actor!.Transform.LocalScale));

        // Hidden before it is disposed, so that giving it back must also undo the hiding: the
        // renderers have to end up enabled, with their orders 0 and 3.
        model.Visible = false;
        model.Dispose();

        Assert.Equal([(0, true), (3, true)], renderers.Select(static renderer => (renderer.SortingOrder, renderer.Enabled)));
        Assert.Equal(0, Resources.InUseOf("pig"));
    }

    [Fact]
    public void A_solid_model_is_drawn_among_the_canvases_and_goes_back_solid()
    {
        var skin = new Material(Shader.Find("UI/Default")!) { Queue = 2000 };
        // Dresses the pooled pig: the instance is borrowed, gets the skin and is released, and
        // LoadPig below receives it again with the skin on.
        BrixRootCore.ResMgr.GetAsset("pig", (name, pig) =>
        {
            ((SceneObject)pig!).Get<Renderer>()!.Material = skin;
            BrixRootCore.ResMgr.ReleaseAsset(name, pig);
        });
        Frames(5);
        var model = LoadPig();
        Frames(5);
        // The queue of the material itself is raised from 2000 to 3000 while the model stands in a
        // screen, so it has to be set back on Dispose or it would stay changed for the next user.
        Assert.Equal(3000, skin.Queue);

        model.Dispose();

        Assert.Equal(2000, skin.Queue);
    }

    [Fact]
    public void A_model_that_comes_too_late_or_twice_is_given_back()
    {
        // Disposed while its pig is still on the way; the late arrival must be released at once.
        LoadPig().Dispose();
        var twice = LoadPig();
        // Asks again while the first request is pending, and below once more after the pig has
        // come. Whatever arrives in excess is released, so one pig stays in use.
        twice.Load();
        Frames(5);
        twice.Load();
        Frames(5);

        Assert.Equal(1, Resources.InUseOf("pig"));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    public void Nothing_of_a_hidden_screen_can_be_seen_whenever_it_has_come(int framesBeforeHiding)
    {
        // With 0 frames the three assets arrive in a screen that is already hidden, with 5 they
        // are there when it is hidden. Both ways must look the same.
        LoadPig();
        logic.Make<GameUIEffect>("panel")!.TemplateName = "sparks";
        logic.Make<GameActorAvatar>("panel")!.TemplateName = "pig";
        Frames(framesBeforeHiding);

        Screens.HideFrame("UI-Stand");
        Frames(5);
        var renderers = logic.RootSceneObject.GetAllInChildren<Renderer>();
        // Two renderers each from the model, the effect and the avatar: pig and hat, particles and
        // trail, pig and hat.
        Assert.Equal(6, renderers.Count);
        Assert.All(renderers, static renderer => Assert.True(!renderer.IsActive || renderer.SceneObject.Layer == BrixGame.Window.UI_HideLayer));

        Screens.ShowFrame("UI-Stand");
        Assert.All(renderers, static renderer => Assert.True(renderer is { IsActive: true, SceneObject.Layer: LayerDef.UI }));
    }

    [Fact]
    public void An_effect_keeps_its_size_through_other_orders_and_hidings_and_goes_back_as_it_came()
    {
        var effect = logic.Make<GameUIEffect>("panel")!;
        effect.TemplateName = "sparks";
        // Set before the sparks have come, so scale and order must be remembered and applied on
        // arrival.
        effect.SetScale(2, 60);
        effect.UnTimeScale();
        Frames(6);
        var (system, trail) = (effect.Actor!.GetInChildren<ParticleSystem>()!, effect.Actor.GetInChildren<TrailRenderer>()!);

        // The scale works on the template's start size, not on the current one: 3 * 2 stays 6,
        // where scaling the scaled size again would give 12. The new order 70 replaces 60 and
        // needs a frame to reach the renderers.
        effect.SetScale(2, 70);
        Frames();
        Assert.Equal((6, 70, 70), (system.StartSize, system.SortingOrder, trail.SortingOrder));
        effect.Visible = false;
        effect.Visible = true;
        // With the game's time stopped, particles exist only because UnTimeScale lets them run on
        // unscaled time.
        Time.Scale = 0;
        Frames(10);
        Assert.Equal(6, system.StartSize);
        Assert.NotEqual(0, system.ParticleCount);

        // Leaving the scene makes the effect give its sparks back. Size, orders and the added
        // ParticleUnscaledTime must be undone by then, since the instance can be lent out again.
        BrixRoot.Scene.OnLeaveScene!();
        Assert.Equal((3, 4, 5), (system.StartSize, system.SortingOrder, trail.SortingOrder));
        Assert.Null(system.Get<ParticleUnscaledTime>());
        Assert.Equal(0, Resources.InUseOf("sparks"));
    }

    [Fact]
    public void Without_an_order_particles_and_trails_keep_their_own()
    {
        var effect = Template.Parse("""{ "ParticleSystem": { "SortingOrder": 4 }, "TrailRenderer": { "SortingOrder": 5 }, "UIEffectScale": true }""", "sparks").Create();
        Frames(2);

        Assert.Equal([4, 5], effect.GetAll<Renderer>().Select(static renderer => renderer.SortingOrder));
    }

    [Fact]
    public void An_actor_is_made_when_its_widget_is_shown_takes_what_was_set_and_is_turned_by_a_drag()
    {
        var avatar = logic.Make<GameActorAvatar>("panel")!;
        // Hidden first, so that naming the template loads nothing. Rotation, scale and drag are
        // only stored until the widget is shown.
        avatar.Visible = false;
        avatar.TemplateName = "pig";
        avatar.SetRotation(180, 0);
        avatar.SetScale(2, 2, 2);
        avatar.SetDragRotation(true);
        // The second call must not listen twice. The drag of 30 pixels below takes 30 degrees off
        // 180 and leaves 150; a doubled listener would leave 120.
        avatar.SetDragRotation(true);
        Frames(5);
        Assert.Equal(0, Resources.InUseOf("pig"));

        avatar.Visible = true;
        Frames(5);
        Pointers.Press(0, new Vector2(100, 300));
        Pointers.Move(0, new Vector2(130, 300));
        Pointers.Release(0, new Vector2(130, 300));

        var actor = avatar.getBindPoint("self")!;
        Assert.Equal(150, actor.LocalEuler.Y, 0.01f);
        Assert.Equal(new Vector3(2), actor.LocalScale);
    }

    [Fact]
    public void The_shared_pictures_are_drawn_only_while_somebody_uses_them()
    {
        var draws = 0;
        new SceneObject("UI_ModelCamera").Add<Camera>().BeforeRender += _ => draws++;
        var models = UIModelManager.GetInstance();
        var portrait = logic.Make<CameraActorAvatar>("panel")!;
        portrait.TemplateName = "pig";
        Frames(5);
        var camera = SceneObject.Find("_Rendering/Ramder Camera")!.Get<Camera>()!;
        // The portrait has a camera of its own, which is active, while the shared camera has not
        // drawn: a portrait alone does not count as a user of the shared picture.
        Assert.Equal((0, true), (draws, camera.IsActive));

        models.AddAliveCount();
        Frames(3);
        Assert.Equal(4, draws);
        models.SubtractAliveCount();
        // One call more than there were users. The number of draws has to stand still at 4 all the
        // same.
        models.SubtractAliveCount();
        Screens.HideFrame("UI-Stand");
        Frames(3);

        Assert.Equal((4, false), (draws, camera.IsActive));
    }

    [Fact]
    public void The_camera_of_a_portrait_that_comes_for_a_hidden_screen_waits_for_the_screen()
    {
        // The screen is hidden before the pig arrives. The camera is created nevertheless, but
        // stays inactive until ShowFrame, which turns it on without waiting for a frame.
        logic.Make<CameraActorAvatar>("panel")!.TemplateName = "pig";
        Screens.HideFrame("UI-Stand");
        Frames(5);
        var camera = SceneObject.Find("_Rendering/Ramder Camera")!.Get<Camera>()!;
        Assert.False(camera.IsActive);

        Screens.ShowFrame("UI-Stand");
        Assert.True(camera.IsActive);
    }

    [Fact]
    public void The_camera_of_a_portrait_in_a_recycling_list_rests_while_the_screen_is_hidden()
    {
        var panel = logic.Make<GameUIComponent>("panel")!.sceneObject!;
        // Made without a logic, so no screen passes its hiding on to this avatar. It has to notice
        // by itself, which is why the checks below allow two frames.
        GameUIComponent.Make<CameraActorAvatar>(panel, null, null)!.TemplateName = "pig";
        Frames(5);
        var camera = SceneObject.Find("_Rendering/Ramder Camera")!.Get<Camera>()!;
        Assert.True(camera.IsActive);

        Screens.HideFrame("UI-Stand");
        Frames(2);
        Assert.False(camera.IsActive);

        Screens.ShowFrame("UI-Stand");
        Frames(2);
        Assert.True(camera.IsActive);
    }

    [Fact]
    public void Images_wait_for_their_alpha_texture_which_goes_back_with_the_scene()
    {
        UIAtlasInfo.textureMap["sheet"] = "alpha.png";
        Resources.Add("alpha.png", new Texture(1, 1));
        var (first, second) = (new SceneObject().Add<Image>(), new SceneObject().Add<Image>());
        var atlases = UIAtlasManager.GetInstance();
        Assert.False(atlases.SetAtlasMaterial(first, "another", isGray: false));
        // True means that the atlas has an alpha texture, not that this has arrived; the material
        // follows some frames later.
        Assert.True(atlases.SetAtlasMaterial(first, "sheet", isGray: false) && atlases.SetAtlasMaterial(second, "sheet", isGray: true));
        // The map is static and would reach other tests. It can be emptied now because the
        // requests have already been made.
        UIAtlasInfo.textureMap.Clear();
        Frames(5);
        // Gray and plain images need different materials, but both share a single loan of the
        // texture.
        Assert.NotSame(first.Material, second.Material);
        Assert.Equal(1, Resources.InUseOf("alpha.png"));

        BrixRoot.Scene.OnLeaveScene!();

        Assert.Null(first.Material);
        Assert.Equal(0, Resources.InUseOf("alpha.png"));
    }

    [Fact]
    public void Rubbing_the_flag_clean_asks_the_server_once_and_the_next_screen_has_its_dust_again()
    {
        var (sent, raised) = (0, 0);
        BrixGame.Functions.Net.Send += _ => sent++;
        BrixGame.Events.MainHouse.SetFlagInfo += _ => raised++;
        AddContent("ui-shengqi/UI-ShengQi.template");
        UILogicFact.RegUILogic("UI-ShengQi", typeof(UIRaiseFlagLogic));
        var dust = new Texture(560, 340, [.. Enumerable.Repeat(byte.MaxValue, 560 * 340 * 4)]);

        // The expected number is a running total, as the counters are not reset: two strokes send
        // nothing, seven on a fresh screen send once, and a screen left alone adds nothing to that
        // 1.
        foreach (var (strokes, expected) in new[] { (2, 0), (7, 1), (0, 1) })
        {
            Screens.ShowFrame("UI-ShengQi");
            Frames(20);
            var picture = Screens.GetFrame("UI-ShengQi")!.SceneObject!.GetInChildren<RawImage>()!;
            picture.Source = dust;
            // Strokes run 220 pixels across and lie 18 apart, so seven of them cover heights from
            // 270 to 378.
            for (var stroke = 0; stroke < strokes; stroke++)
            {
                Pointers.Press(0, new Vector2(70, 270 + stroke * 18));
                Pointers.Move(0, new Vector2(290, 270 + stroke * 18));
                Pointers.Release(0, new Vector2(290, 270 + stroke * 18));
            }

            Screens.HideFrame("UI-ShengQi", destroy: true);
            Frames(20);
            Assert.Equal((expected, expected), (sent, raised));
            // The rubbing happens on a copy: the picture gets its own source back, and no byte of
            // that has turned 0, as the last assertion checks.
            Assert.Same(dust, picture.Source);
        }

        BrixGame.Functions.Net.Send.Dispose();
        BrixGame.Events.MainHouse.SetFlagInfo.Dispose();
        Assert.DoesNotContain((byte)0, dust.Pixels!);
    }

    [Fact]
    public void An_effect_in_a_reused_row_is_loaded_and_given_back_as_in_a_new_one()
    {
        var effect = logic.Make<GameUIEffect>("panel")!;
        // The same two calls that a recycled row goes through. After them the widget must load
        // again, and its second Dispose must release again.
        effect.Dispose();
        effect.ReturnToScreen();
        effect.TemplateName = "sparks";
        Frames(5);
        Assert.Equal(1, Resources.InUseOf("sparks"));

        effect.Dispose();
        Frames(5);
        Assert.Equal(0, Resources.InUseOf("sparks"));
    }

    [Fact]
    public void The_shared_picture_is_drawn_once_when_it_is_asked_for_once()
    {
        var camera = new SceneObject("UI_ModelCamera").Add<Camera>();
        List<RenderTexture?> drawn = [];
        // Notes the target at the moment of drawing, since it may be set for the draw only.
        camera.BeforeRender += _ => drawn.Add(camera.Target);
        var models = UIModelManager.GetInstance();

        models.RenderModelToTexture();
        Frames(3);
        Assert.Equal([camera.Get<UIModelCamera>()!.renderTexture], drawn);

        // Without its camera the manager must put up with the request and draw nothing.
        StageObject.DestroyNow(camera.SceneObject);
        models.RenderModelToTexture();
        Assert.Single(drawn);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    public void An_actor_takes_its_place_whether_it_has_come_or_not(int frames)
    {
        var avatar = logic.Make<GameActorAvatar>("panel")!;
        avatar.TemplateName = "pig";
        Frames(frames);

        // Before the arrival the place is stored for the actor, afterwards it is applied directly.
        avatar.SetLocalPosition(1, 2, 3);
        Frames(5);

        Assert.Equal(new Vector3(1, 2, 3), avatar.getBindPoint("self")!.LocalPosition);
    }

    [Fact]
    public void An_effect_is_turned_only_once_it_has_come()
    {
        var effect = logic.Make<GameUIEffect>("panel")!;
        effect.TemplateName = "sparks";
        // Unlike the place or rotation of an avatar, this is not remembered: the effect arrives
        // unturned and the call has to be repeated. Then the last two arguments add up to the z
        // angle, 10 + 20 = 30.
        effect.SetRotation(0, 10, 20);
        Frames(6);
        Assert.Equal(Quaternion.Identity, effect.Actor!.Transform.LocalRotation);

        effect.SetRotation(0, 10, 20);

        Assert.Equal(30, effect.Actor.Transform.LocalEuler.Z, 0.01f);
    }

    /// <summary>
    /// Returns before the pig has arrived, so callers that need the actor or its renderers must let
    /// frames pass first.
    /// </summary>
    private GameUIModel LoadPig()
    {
        var model = logic.Make<GameUIModel>("panel")!;
        model.TemplateName = "pig";
        model.Load();
        return model;
    }
}
