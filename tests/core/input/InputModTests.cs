/*
 * Feeds made-up window events to the game's input layer and checks the scene clicks, stick
 * directions, pointer positions and gesture area that come out. The constructor starts the engine,
 * then the input module, and then subscribes to two static scene events; Dispose takes the
 * handlers off again, since those events outlive a test. A tap goes from Tap through Input.Report
 * and some frames to TellClick, which adds the picked object's name to the list the tests compare.
 */
using System.Numerics;
using BrixEngine;
using BrixGame;
using Stage;
using Stick = BrixGame.Functions.Common;

namespace Tests.Core;

[Collection("stage")]
public sealed class InputModTests : EngineFixture
{
    private readonly InputMod input = new();
    private readonly List<string> told = [];

    public InputModTests()
    {
        Packaged["farm.bundle"] = TestBundle.Of("farm.scene");
        StartEngine();
        input.Start();
        BrixGame.Events.Scene.OnClickInScene += TellClick;
        BrixGame.Events.Scene.OnPinchEnd += Fail;
    }

    public override void Dispose()
    {
        BrixGame.Events.Scene.OnClickInScene -= TellClick;
        BrixGame.Events.Scene.OnPinchEnd -= Fail;
        Stick.GetStickDirection.Dispose();
        Stick.StickIsActive.Dispose();
        Stick.GetStickDegree.Dispose();
        input.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Taps_reach_the_scene_once_through_its_present_camera()
    {
        Tap();
        Resources.GetScene("farm");
        Until(() => Scenes.Active.Name == "farm");
        BrixRoot.BrixCamera.Camera.Transform.Position = new Vector3(0, 0, -10);
        new SceneObject("barn") { Layer = LayerDef.SpriteBuild }.Add<BoxCollider>();
        Frames();
        Tap();
        // The first tap comes before any barn exists and picks nothing. The second meets the
        // barn's collider at the origin through the camera at z -10. Two entries also mean that
        // the scene change did not double the handler.
        Assert.Equal(["nothing", "barn"], told);

        // Switched off and on again.
        input.Dispose();
        Tap();
        InputManager.Inst.Initialize();
        Tap();
        // The tap while the input is switched off adds nothing, so the count is 2 + 0 + 1.
        Assert.Equal(3, told.Count);
    }

    [Fact]
    public void A_listener_that_fails_does_not_break_the_gesture()
    {
        // The wheel step stands in for a pinch, whose end follows within the twenty frames and
        // sets off Fail.
        Input.Report(new WindowEvent(WindowEventKind.Wheel, Vector2.UnitY));
        Frames(20);
        Assert.Contains("A listener to PinchEnd failed", Assert.Single(Problems));
        Tap();
        Assert.Single(told);
    }

    [Theory]
    [InlineData(0, 1, 0, 0, 1)]
    [InlineData(-1, 0, 90, -1, 0)]
    [InlineData(1, 0, -90, 1, 0)]
    [InlineData(0, -1, 180, 0, -1)]
    public void The_stick_points_where_the_player_pushes_it(float x, float y, float degree, float sceneX, float sceneZ)
    {
        Assert.Equal((false, Vector3.Zero), (Stick.StickIsActive.SafeInvoke(), Stick.GetStickDirection.SafeInvoke()));
        // Stick y becomes scene z, and degrees count from straight up, positive to the left: (-1,
        // 0) gives 90 and (-1, 0, 0).
        input.OnStickMove(new Vector2(x, y));
        Assert.Equal(degree, Stick.GetStickDegree.SafeInvoke(), 0.01f);
        Assert.True(Vector3.Distance(new Vector3(sceneX, 0, sceneZ), Stick.GetStickDirection.SafeInvoke()) < 0.001f);
        input.OnStickMoveEnd();
        Assert.Equal(Vector3.Zero, Stick.GetStickDirection.SafeInvoke());
    }

    [Fact]
    public void The_pointer_that_the_host_counts_from_the_top_comes_back_counted_from_below()
    {
        HostActivity.Current = new LocalHost(new Uri("http://127.0.0.1/"));
        PlatformAgent.Init();
        Input.Report(new WindowEvent(WindowEventKind.MouseMoved, new Vector2(30, 100)));
        Frames();
        var (fromTop, pointer) = (AndroidTouchAgent.GetAndroidRawMousePos(2), InputMgr.Instance.MousePosition);
        HostActivity.Current = null;
        PlatformAgent.Init();

        Assert.Equal(Screen.Size.Y - 100, fromTop);
        Assert.Equal(new Vector3(30, 100, 10), pointer);
        // Without a host the raw value counts as 0, so the height less 0 is left. Before, the
        // height less (height - 100) gave 100.
        Assert.Equal(new Vector3(0, Screen.Size.Y, 10), InputMgr.Instance.MousePosition);
    }

    [Fact]
    public void The_area_for_gestures_is_made_once()
    {
        var pointer = new InputMgr();
        var objects = SceneObject.LiveCount;
        pointer.Init();
        pointer.Init();

        var area = SceneObject.Find("GestureCollider")!.Get<BoxCollider>()!;
        Assert.Equal((objects + 1, new Vector3(4, 9, 0), new Vector3(14, 4.5f, 0)), (SceneObject.LiveCount, area.Size, area.Center));
    }

    private static void Fail(TouchGesture gesture) => throw new InvalidOperationException("broken");

    private void TellClick(TouchGesture gesture) => told.Add(gesture.PickedObject?.Name ?? "nothing");

    /// <summary>
    /// The frames between the two reports let the press be handled before the release arrives.
    /// </summary>
    private void Tap()
    {
        var middle = Camera.ScreenSize / 2;
        Input.Report(new WindowEvent(WindowEventKind.FingerDown, middle));
        Frames(2);
        Input.Report(new WindowEvent(WindowEventKind.FingerUp, middle));
        Frames(2);
    }
}
