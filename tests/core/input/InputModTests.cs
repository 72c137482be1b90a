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
        Assert.Equal(["nothing", "barn"], told);

        // Switched off and on again.
        input.Dispose();
        Tap();
        InputManager.Inst.Initialize();
        Tap();
        Assert.Equal(3, told.Count);
    }

    [Fact]
    public void A_listener_that_fails_does_not_break_the_gesture()
    {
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
        input.OnStickMove(new Vector2(x, y));
        Assert.Equal(degree, Stick.GetStickDegree.SafeInvoke(), 0.01f);
        Assert.True(Vector3.Distance(new Vector3(sceneX, 0, sceneZ), Stick.GetStickDirection.SafeInvoke()) < 0.001f);
        input.OnStickMoveEnd();
        Assert.Equal(Vector3.Zero, Stick.GetStickDirection.SafeInvoke());
    }

    private static void Fail(TouchGesture gesture) => throw new InvalidOperationException("broken");

    private void TellClick(TouchGesture gesture) => told.Add(gesture.PickedObject?.Name ?? "nothing");

    private void Tap()
    {
        var middle = Camera.ScreenSize / 2;
        Input.Report(new WindowEvent(WindowEventKind.FingerDown, middle));
        Frames(2);
        Input.Report(new WindowEvent(WindowEventKind.FingerUp, middle));
        Frames(2);
    }
}
