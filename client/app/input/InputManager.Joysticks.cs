/*
 * Keeps the joysticks by name, from CreateJoystick until the input manager is destroyed.
 * Initialize must have run before one can be made. The methods for the main and the camera stick
 * look them up by fixed names and do nothing, or answer false, while there is none.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

public sealed partial class InputManager
{
    private const string JoystickTemplate = "GlidepadJosystick";
    private const string MainJoystick = "Main";
    private const string CameraJoystick = "MoveCamera";

    private readonly Dictionary<string, Joystick> joysticks = [];

    public IReadOnlyDictionary<string, Joystick> Joysticks => joysticks;

    /// <summary>Makes a joystick, hidden at first; none when there is one of that name.</summary>
    public Joystick? CreateJoystick(string name)
    {
        if (recognizer is null)
            throw new InvalidOperationException("Please initialize the input manager first");

        if (string.IsNullOrEmpty(name))
            throw new ArgumentException("You must specify a name to create joystick");

        // The stick that has the name stays as it is, and the caller gets null instead of it.
        if (joysticks.ContainsKey(name))
            return null;

        if (BuiltIn.Load<Template>(JoystickTemplate) is not { } template)
        {
            Log.Error("obj is null!!!");
            return null;
        }

        var root = template.Create(SceneObject.Find("UI Root"));
        root.Name = "UI-Glidepad";
        if (root.GetInChildren<Canvas>(includeInactive: true) is { } canvas)
            canvas.Camera = FrameMgr.Instance.UICamera;

        var joystick = new Joystick(name, root.GetInChildren<TouchStick>(includeInactive: true)!, root);
        joystick.Visible = false;
        // Stick and root are both switched off. Joystick.Visible does not reach the root, so
        // showing the stick again takes SetVisible, which switches both.
        root.SetActive(false);
        joysticks.Add(name, joystick);
        return joystick;
    }

    public void SetMainJoyStickVisible(bool visible) => SetVisible(MainJoystick, visible);

    public void SetMoveCameraVisible(bool visible) => SetVisible(CameraJoystick, visible);

    /// <summary>
    /// Asks the stick's own switch, not whether its parents are active.
    /// </summary>
    public bool GetMainJoyStickVisible() => joysticks.GetValueOrDefault(MainJoystick)?.Visible ?? false;

    public void SetMainJoyStickEnable(bool enable)
    {
        if (joysticks.GetValueOrDefault(MainJoystick) is { } joystick)
            joystick.Enable = enable;
    }

    /// <summary>The size of the area in which a joystick takes all touches: none has one.</summary>
    public Vector2 GetJoystickDisableTouchRect(string name) => Vector2.Zero;

    private void SetVisible(string name, bool visible)
    {
        if (joysticks.GetValueOrDefault(name) is not { } joystick)
            return;

        joystick.Visible = visible;
        joystick.RootSceneObject.SetActive(visible);
    }

    private void DestroyJoysticks()
    {
        foreach (var joystick in joysticks.Values)
            joystick.Destroy();

        // Frees the names; otherwise CreateJoystick would answer null for them after the next
        // Initialize.
        joysticks.Clear();
    }
}
