/*
 * Checks that widgets floating over scene objects keep to their places on screen. The constructor
 * shows the real panel and a camera; AddBadge registers a widget over a new object, and after
 * Frames has let the panel work, CheckPlace compares its position with the camera's own
 * projection. Cut scenes, hiding and freeing are driven by calling the panel or the static
 * functions that it serves. The camera and the size event are static, so Dispose clears them.
 */
using System.Numerics;
using BrixGame;
using Stage;

namespace Tests.UI;

[Collection("stage")]
public sealed class HeadWidgetTests : ScreenFixture
{
    private readonly HeadUIContainerPanel panel;
    private readonly Camera farm;

    public HeadWidgetTests()
    {
        AddContent("builtin/UI-HeadUIPanel.template");
        panel = (HeadUIContainerPanel)Screens.ShowFrame("UI-HeadUIPanel")!;
        farm = new SceneObject("farm").Add<Camera>();
        (farm.IsOrthographic, farm.OrthographicSize) = (true, 5);
        farm.Transform.Position = new Vector3(0, 0, -50);
        SceneStaticData.MainCamera = farm;
        Frames();
    }

    public override void Dispose()
    {
        SceneStaticData.MainCamera = null;
        // The scaling test adds a lambda that it keeps no reference to, so it cannot be removed
        // singly with -=.
        BrixGame.Events.Game.GetMainCameraOrthSize.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Three_hundred_badges_follow_the_camera()
    {
        // The grid runs from -10 to 9 across and from -7 to 7 upwards, wider than the view, so
        // that some badges lie inside and others outside it.
        var badges = Enumerable.Range(0, 300).Select(i => AddBadge(i + 1, new Vector3(i % 20 - 10, i / 20 - 7, 0))).ToArray();

        for (var frame = 0; frame < 60; frame++)
        {
            farm.Transform.Position += new Vector3(0.07f, -0.03f, 0);
            if (frame == 30)
            {
                // In the middle of the journey all badges must vanish. The camera has moved on by
                // the time they return, so old positions would be noticed.
                panel.OnStartPlayScenario(1);
                Frames();
                Assert.DoesNotContain(badges, static badge => badge.Widget.Visible);
                panel.OnStartPlayEndScenario(1);
            }

            Frames();
            Assert.All(badges, CheckPlace);
        }

        Assert.Contains(badges, static badge => badge.Widget.Visible);
        Assert.Contains(badges, static badge => !badge.Widget.Visible);
        // At most 30 badges share a parent, so 300 need ten parents or more.
        Assert.All(badges, badge => Assert.InRange(badge.Widget.sceneObject!.Parent!.Transform.ChildCount, 1, 30));
    }

    [Fact]
    public void A_widget_that_is_handed_in_during_a_cut_scene_waits_for_its_end()
    {
        panel.OnStartPlayScenario(1);
        var badge = AddBadge(1, new Vector3(1, 1, 0));
        // As its owner does once he has filled it.
        badge.Widget.Visible = true;
        Frames(2);
        // The owner's wish is kept but not granted during the cut scene. It takes effect as soon
        // as the scene ends, without another frame.
        Assert.False(badge.Widget.Visible);

        panel.OnStartPlayEndScenario(1);
        Assert.True(badge.Widget.Visible);
        CheckPlace(badge);

        panel.FreeHeadUI(1);
        // Freeing must also forget the remembered wish, not just hide the widget.
        Assert.False(badge.Widget.CachedVisible);
    }

    [Fact]
    public void A_widget_that_is_called_back_into_a_cut_scene_follows_its_object()
    {
        var (called, other) = (AddBadge(1, new Vector3(1, 1, 0)), AddBadge(2, default));
        Frames();
        panel.OnStartPlayScenario(1);

        // Lifts the cut scene's hiding for this widget alone; it must then follow the camera like
        // any other, while its neighbour stays hidden.
        panel.RefreshUIFinal(1, called.Widget);
        farm.Transform.Position += Vector3.UnitX;
        Frames();

        CheckPlace(called);
        Assert.False(other.Widget.Visible);
    }

    [Fact]
    public void Markup_in_a_thiefs_name_is_shown_as_it_was_written()
    {
        Tables.GameData.Load();
        AddContent("ui-zhongzhi/Head-toucaiIcon.template");
        var tip = new CropStealTips();
        BrixEngine.BrixRootCore.ResMgr.GetAsset("Head-toucaiIcon", (_, made) => tip.Init((SceneObject)made!));

        // Init runs in the asset callback, so this relies on GetAsset having called back before it
        // returned.
        tip.SetInfo(new msg.DBuildStealInfo { HumanName = "<size=300>Bob" }, null);

        var title = tip.sceneObject!.FindDeep("Title")!.Get<Text>()!;
        // If the tag were obeyed, the line would be about 300 high; as plain text it stays below
        // 100.
        Assert.InRange(title.PreferredSize(Axis.Vertical), 1, 100);
    }

    [Fact]
    public void Markup_in_a_name_that_is_a_windows_title_is_shown_as_it_was_written()
    {
        AddContent("ui-pages/window-top.template");
        Text title = null!;
        BrixEngine.BrixRootCore.ResMgr.GetAsset("window-top", (_, made) => title = ((SceneObject)made!).GetInChildren<Text>(includeInactive: true)!);

        title.Content = "<size=300>Bob";

        Assert.InRange(title.PreferredSize(Axis.Vertical), 1, 200);
    }

    [Fact]
    public void Widgets_that_stand_still_come_back_after_a_cut_scene_too()
    {
        var followed = AddBadge(1, default);
        // Its position is not updated from frame to frame, so its return must come from the end of
        // the cut scene and not from being placed again.
        var placed = AddBadge(2, new Vector3(1, 1, 0), config => config with { DontUpdatePos = true });
        var hidden = AddBadge(3, new Vector3(2, 2, 0));
        Frames(2);
        // Hidden by its owner beforehand, so the end of the cut scene must not show it.
        hidden.Widget.Visible = false;

        panel.OnStartPlayScenario(1);
        Frames(2);
        panel.OnStartPlayEndScenario(1);
        Frames(2);

        Assert.True(followed.Widget.Visible);
        Assert.True(placed.Widget.Visible);
        Assert.False(hidden.Widget.Visible);
    }

    [Fact]
    public void A_reward_on_its_way_is_left_alone_by_new_badges()
    {
        var reward = AddBadge(-1, default, config => config with { BindPoint = null, DontUpdatePos = true, HeadLayer = HeadLayer.Height });
        // With the reward this makes 40 widgets, more than the 30 that share one parent, so new
        // parents are needed while the reward is on show.
        for (var i = 1; i < 40; i++)
            AddBadge(i, default);

        BrixGame.Functions.UI.FreeHeadUI.SafeInvoke(7);
        Frames();

        Assert.True(reward.Widget.Visible);
        Assert.Equal(5000, reward.Widget.sceneObject!.GetInParents<Canvas>()!.SortingOrder);
    }

    [Theory]
    [InlineData(2, 1)]
    [InlineData(4.5f, 0.7f)]
    [InlineData(10, 0)]
    public void Badges_shrink_as_the_camera_moves_away(float size, float expected)
    {
        // The size comes from this event, not from the camera, whose own stays at 5.
        BrixGame.Events.Game.GetMainCameraOrthSize += _ => size;
        var badge = AddBadge(1, default, static config => config with { isCheckScale = true });

        // No frame has passed: the scale is set when the widget is registered.
        Assert.Equal(expected, badge.Widget.sceneObject!.Transform.LocalScale.X, 0.001f);

        // The next owner of the widget has not asked for that.
        BrixGame.Functions.UI.FreeHeadUIComponent.SafeInvoke(1, badge.Widget);
        var reused = BrixGame.Functions.UI.GetHeadUI.SafeInvoke(typeof(GameUIComponent));
        Assert.Same(badge.Widget, reused);
        panel.ManageHeadUI(new HeadUIConfig { ActorID = 2, BindPoint = badge.Place, TemplateType = typeof(GameUIComponent), UiCommpoent = reused! });
        Frames();
        // The widget was reused from the pool and may have been left at scale 0, which would make
        // it invisible, so the scale must return to 1.
        Assert.Equal(1, reused!.sceneObject!.Transform.LocalScale.X);
        Assert.True(reused.Visible);
    }

    [Fact]
    public void Nothing_floats_over_what_lies_behind_the_camera()
    {
        // All three lie on the camera's axis and project to the same point, so only depth decides.
        // From z = -50 they are 10 behind, 150 ahead and 100 ahead.
        var behind = AddBadge(1, new Vector3(0, 0, -60));
        var far = AddBadge(2, new Vector3(0, 0, 100));
        var near = AddBadge(3, new Vector3(0, 0, 50));
        Frames();

        Assert.Equal([false, false, true], new[] { behind, far, near }.Select(static badge => badge.Widget.Visible));
    }

    [Fact]
    public void A_hidden_badge_stays_away_until_it_is_shown_and_then_stands_where_it_belongs()
    {
        var badge = AddBadge(1, Vector3.Zero);
        Frames();
        panel.HideHeadUI(1, badge.Widget);
        // Moved while the badge is hidden, so that showing it at its old position would fail the
        // check.
        farm.Transform.Position += Vector3.UnitX;
        Frames(3);
        Assert.False(badge.Widget.Visible);

        panel.ShowHeadUI(1, badge.Widget);
        Frames();
        CheckPlace(badge);
    }

    [Fact]
    public void A_widget_over_a_point_of_the_world_is_placed_on_demand_and_outlasts_those_of_other_classes()
    {
        var badge = AddBadge(1, Vector3.Zero);
        var point = new SceneObject("point").Transform;
        point.Position = new Vector3(1, 2, 0);
        var name = new GameUIComponent();
        name.Init(new SceneObject("name", rect: true));
        // Registered under GameLabel although the object is a plain GameUIComponent: the type
        // given here, not the real one, decides what is freed and reused.
        BrixGame.Functions.UI.ManageHeadUIWorldPosi.SafeInvoke(1, point.Position, typeof(GameLabel), name);
        panel.RefreshUI(1, name);
        CheckPlace((name, point));

        panel.FreeHeadUIExcludeType(1, typeof(GameLabel));
        farm.Transform.Position += Vector3.UnitX;
        Frames();

        CheckPlace((name, point));
        // The freed badge is handed out again under its class, while for GameLabel there is none,
        // as the name is still in use.
        Assert.Equal((badge.Widget, null), (panel.GetHeadUI(typeof(GameUIComponent)), panel.GetHeadUI(typeof(GameLabel))));
    }

    /// <summary>
    /// Registers a widget as the game does and returns it with its object. A change yields a copy
    /// of the config, since it uses with; the returned place is the new object even if the copy is
    /// not bound to it.
    /// </summary>
    private (GameUIComponent Widget, Transform Place) AddBadge(long owner, Vector3 at, Func<HeadUIConfig, HeadUIConfig>? change = null)
    {
        var place = new SceneObject("building").Transform;
        place.Position = at;
        var widget = new GameUIComponent();
        widget.Init(new SceneObject("badge", rect: true));
        var config = new HeadUIConfig { ActorID = owner, BindPoint = place, TemplateType = typeof(GameUIComponent), UiCommpoent = widget };
        BrixGame.Functions.UI.ManageHeadUI.SafeInvoke(change?.Invoke(config) ?? config);
        return (widget, place);
    }

    /// <summary>
    /// Demands visibility in both directions: shown on screen, hidden off it. With the camera at
    /// the origin, a place at x = 1 belongs at 360 + 128 = 488 on the canvas; about one unit of
    /// deviation is allowed.
    /// </summary>
    private void CheckPlace((GameUIComponent Widget, Transform Place) badge)
    {
        // The screen is half as large as the canvas.
        var seen = farm.WorldToScreen(badge.Place.Position) * 2;
        var isOnScreen = seen.X is >= 0 and < 720 && seen.Y is >= 0 and < 1280;
        Assert.Equal(isOnScreen, badge.Widget.Visible);
        if (isOnScreen)
            Assert.InRange(Vector2.Distance(new Vector2(seen.X, seen.Y), badge.Widget.UIPosition), 0, 1.001f);
    }
}
