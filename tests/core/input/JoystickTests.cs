/*
 * Creates joysticks through the shared InputManager and checks which callbacks finger events set
 * off, what axis they carry and which names are refused. The constructor points the packaged
 * folder at the built content, registers the component types and builds a UI root with its camera
 * before it initializes the manager. Dispose destroys the manager's state and puts the folder
 * back, because both outlive a test.
 */
using System.Numerics;
using BrixGame;
using Stage;
using Tests.Stage;

namespace Tests.Core;

[Collection("stage")]
public sealed class JoystickTests : StageFixture
{
    private readonly string usual = Folders.Packaged;
    private readonly InputManager inputs = InputManager.Inst;

    public JoystickTests()
    {
        Folders.Packaged = BuiltContent.Packaged;
        ComponentTypes.Register(typeof(InputManager).Assembly);
        var root = new SceneObject("UI Root", rect: true);
        var camera = new SceneObject("UI Camera", root).Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize, camera.CullingMask) = (true, Window.Height / 2f, 1 << LayerDef.UI);
        camera.Transform.Position = new Vector3(0, 0, -100);
        FrameMgr.Instance.ResetUIRootForScreen(root);
        inputs.Initialize();
    }

    public override void Dispose()
    {
        inputs.Destroy();
        Folders.Packaged = usual;
        base.Dispose();
    }

    [Fact]
    public void A_joystick_comes_to_the_finger_and_follows_it()
    {
        var stick = inputs.CreateJoystick("Main")!;
        Assert.False(inputs.GetMainJoyStickVisible());
        inputs.SetMainJoyStickVisible(true);
        Assert.True(inputs.GetMainJoyStickVisible());
        Frames(2);

        var told = new List<string>();
        stick.OnJoystickMoveStart = () => told.Add("start");
        // MathF.Abs keeps a tiny negative x from being printed as "-0", which would not match "0
        // 1".
        stick.OnJoystickMove = axis => told.Add($"{MathF.Abs(axis.X):0} {axis.Y:0}");
        stick.OnJoystickMoveEnd = () => told.Add("end");

        Report(WindowEventKind.FingerDown, 100, 300);
        Assert.Equal(Vector2.Zero, stick.Axis);
        Report(WindowEventKind.FingerMoved, 100, 400);
        Report(WindowEventKind.FingerUp, 100, 400);
        // Distinct folds repeated moves, as each report runs two frames. The finger went from y
        // 300 to 400, which gives a full push up, "0 1".
        Assert.Equal(["start", "0 1", "end"], told.Distinct());
        Assert.Equal(Vector2.Zero, stick.Axis);

        // The right half of the screen is free for the scene.
        told.Clear();
        Report(WindowEventKind.FingerDown, 300, 300);
        Assert.Empty(told);
    }

    [Fact]
    public void Names_are_given_once()
    {
        Assert.NotNull(inputs.CreateJoystick("Main"));
        // A taken name yields null, while an empty name or a destroyed manager throws.
        Assert.Null(inputs.CreateJoystick("Main"));
        Assert.Throws<ArgumentException>(() => inputs.CreateJoystick(""));
        inputs.Destroy();
        Assert.Empty(inputs.Joysticks);
        Assert.Equal("Please initialize the input manager first", Assert.Throws<InvalidOperationException>(() => inputs.CreateJoystick("Main")).Message);
    }

    private void Report(WindowEventKind kind, float x, float y)
    {
        Input.Report(new WindowEvent(kind, new Vector2(x, y)));
        Frames(2);
    }
}
