using System.Numerics;

namespace Stage;

/// <summary>Touches, mouse and keys as of this frame. Places are pixels from the lower left of the window.</summary>
/// <remarks>The left mouse button counts as a finger, and the first finger as the mouse.</remarks>
public static class Input
{
    private const long Mouse = -1;

    /// <summary>How many pixels two fingers would have moved apart for one notch of the wheel.</summary>
    private const float PinchPerNotch = 40;

    private static readonly Queue<WindowEvent> events = [];
    private static readonly List<Touch> touches = [];
    private static readonly List<long> devices = [];
    private static readonly List<KeyStroke> typed = [];
    private static readonly HashSet<Key> keysDown = [], keysPressed = [], keysReleased = [];
    private static readonly bool[] buttonsDown = new bool[3], buttonsPressed = new bool[3], buttonsReleased = new bool[3];
    private static Touch lastTap;
    private static double lastTapEnd;

    /// <summary>The fingers on the screen, and those that have just left it.</summary>
    public static IReadOnlyList<Touch> Touches => touches;

    public static Vector2 MousePosition { get; private set; }

    public static Vector2 MouseDelta { get; private set; }

    /// <summary>Notches of the mouse wheel since the last frame: x to the right, y away from the player.</summary>
    public static Vector2 Wheel { get; private set; }

    /// <summary>How far the first two fingers have moved apart since the last frame, in pixels; negative when they close. The wheel stands in for them.</summary>
    public static float Pinch { get; private set; }

    /// <summary>What was typed since the last frame, keys and text in their order; keys that are held repeat.</summary>
    public static IReadOnlyList<KeyStroke> Typed => typed;

    /// <summary>Text that an input method is still putting together.</summary>
    public static string Composition { get; private set; } = "";

    /// <summary>Whether any finger, button or key is down or was pressed since the last frame.</summary>
    public static bool IsAnyDown => touches.Count > 0 || keysDown.Count > 0 || keysPressed.Count > 0 || buttonsDown[1] || buttonsDown[2];

    /// <summary>While a field takes text, keys are typed and not pressed: a word moves nothing in the game. Escape always counts.</summary>
    internal static bool IsWriting { get; set; }

    /// <param name="button">0 left, 1 right, 2 middle.</param>
    public static bool IsMouseDown(int button) => buttonsDown[button];

    public static bool WasMousePressed(int button) => buttonsPressed[button];

    public static bool WasMouseReleased(int button) => buttonsReleased[button];

    public static bool IsDown(Key key) => keysDown.Contains(key);

    /// <summary>Whether the key went down since the last frame, even if it is up again.</summary>
    public static bool WasPressed(Key key) => keysPressed.Contains(key);

    public static bool WasReleased(Key key) => keysReleased.Contains(key);

    /// <summary>A movement by its name: "Mouse X", "Mouse Y", "Mouse ScrollWheel", "Horizontal" and "Vertical" (arrows and WASD). 0 for other names.</summary>
    public static float Axis(string name) => name switch
    {
        "Mouse X" => MouseDelta.X * 0.05f,
        "Mouse Y" => MouseDelta.Y * 0.05f,
        "Mouse ScrollWheel" => Wheel.Y * 0.1f,
        "Horizontal" => Direction(Key.Right, Key.D) - Direction(Key.Left, Key.A),
        "Vertical" => Direction(Key.Up, Key.W) - Direction(Key.Down, Key.S),
        _ => 0,
    };

    internal static void Report(in WindowEvent happened) => events.Enqueue(happened);

    /// <summary>Begins a new frame and takes in what the window has reported.</summary>
    internal static void Update()
    {
        BeginFrame();
        var mouseBefore = MousePosition;
        var spread = Spread();
        // A finger that came down stays for a frame, so that nobody misses a fast tap: what follows waits for the next one.
        while (events.TryPeek(out var next) && !MustWait(next))
            Apply(events.Dequeue());
        MouseDelta = MousePosition - mouseBefore;
        Pinch = Wheel.Y * PinchPerNotch + (spread > 0 && Spread() > 0 ? Spread() - spread : 0);
    }

    internal static void Reset()
    {
        events.Clear();
        touches.Clear();
        devices.Clear();
        keysDown.Clear();
        IsWriting = false;
        Array.Clear(buttonsDown);
        BeginFrame();
        (MousePosition, MouseDelta, Composition, lastTap, lastTapEnd) = (default, default, "", default, 0);
    }

    private static void BeginFrame()
    {
        for (var i = touches.Count - 1; i >= 0; i--)
        {
            if (touches[i].IsDown)
            {
                touches[i] = touches[i] with { Phase = TouchPhase.Stationary, Delta = default };
                continue;
            }
            touches.RemoveAt(i);
            devices.RemoveAt(i);
        }
        typed.Clear();
        keysPressed.Clear();
        keysReleased.Clear();
        Array.Clear(buttonsPressed);
        Array.Clear(buttonsReleased);
        (Wheel, Pinch) = (default, 0);
    }

    private static bool MustWait(in WindowEvent next)
    {
        var at = next.Kind switch
        {
            WindowEventKind.MouseDown or WindowEventKind.MouseUp when next.Device == 0 => devices.IndexOf(Mouse),
            WindowEventKind.FingerDown or WindowEventKind.FingerUp or WindowEventKind.FingerCanceled => devices.IndexOf(next.Device),
            _ => -1,
        };
        if (at < 0)
            return false;
        var isDown = next.Kind is WindowEventKind.MouseDown or WindowEventKind.FingerDown;
        return isDown ? !touches[at].IsDown : touches[at].Phase == TouchPhase.Began;
    }

    private static void Apply(in WindowEvent e)
    {
        switch (e.Kind)
        {
            case WindowEventKind.MouseMoved:
                MousePosition = e.Position;
                Move(Mouse, e.Position);
                break;
            case WindowEventKind.MouseDown:
                MousePosition = e.Position;
                SetButton((int)e.Device, true);
                if (e.Device == 0)
                    Begin(Mouse, e.Position);
                break;
            case WindowEventKind.MouseUp:
                MousePosition = e.Position;
                SetButton((int)e.Device, false);
                if (e.Device == 0)
                    End(Mouse, e.Position, TouchPhase.Ended);
                break;
            case WindowEventKind.Wheel:
                Wheel += e.Position;
                break;
            case WindowEventKind.FingerDown:
                Begin(e.Device, e.Position);
                FollowFirstFinger(e, isDown: true);
                break;
            case WindowEventKind.FingerMoved:
                Move(e.Device, e.Position);
                FollowFirstFinger(e, isDown: true);
                break;
            case WindowEventKind.FingerUp:
            case WindowEventKind.FingerCanceled:
                FollowFirstFinger(e, isDown: false);
                End(e.Device, e.Position, e.Kind == WindowEventKind.FingerUp ? TouchPhase.Ended : TouchPhase.Canceled);
                break;
            case WindowEventKind.KeyDown:
                if (!e.IsRepeat && (!IsWriting || e.Key == Key.Escape) && keysDown.Add(e.Key))
                    keysPressed.Add(e.Key);
                typed.Add(new KeyStroke(e.Key, "", e.Shift, e.Control, e.Alt));
                break;
            case WindowEventKind.KeyUp:
                if (keysDown.Remove(e.Key))
                    keysReleased.Add(e.Key);
                break;
            case WindowEventKind.Text:
                Composition = "";
                typed.Add(new KeyStroke(Key.None, e.Text));
                break;
            case WindowEventKind.Composition:
                Composition = e.Text;
                break;
            case WindowEventKind.FocusLost:
                ReleaseAll();
                break;
        }
    }

    private static void Begin(long device, Vector2 place)
    {
        if (devices.Contains(device))
            return;
        var finger = 0;
        while (IsInUse(finger))
            finger++;
        var now = Time.UnscaledNow;
        var follows = now - lastTapEnd < 0.35 && Vector2.Distance(place, lastTap.Position) < 30;
        touches.Add(new Touch(finger, TouchPhase.Began, place, place, default, follows ? lastTap.TapCount + 1 : 1, now));
        devices.Add(device);
    }

    private static bool IsInUse(int finger)
    {
        foreach (var touch in touches)
            if (touch.Finger == finger)
                return true;
        return false;
    }

    private static void Move(long device, Vector2 place)
    {
        var at = devices.IndexOf(device);
        if (at < 0 || !touches[at].IsDown || touches[at].Position == place)
            return;
        var touch = touches[at];
        touches[at] = touch with
        {
            // One that begins in this frame keeps its phase, but not its place: Start tells where it came down.
            Phase = touch.Phase == TouchPhase.Began ? TouchPhase.Began : TouchPhase.Moved,
            Position = place,
            Delta = touch.Delta + place - touch.Position,
        };
    }

    private static void End(long device, Vector2 place, TouchPhase phase)
    {
        var at = devices.IndexOf(device);
        if (at < 0 || !touches[at].IsDown)
            return;
        Move(device, place);
        touches[at] = touches[at] with { Phase = phase };
        if (phase == TouchPhase.Ended)
            (lastTap, lastTapEnd) = (touches[at], Time.UnscaledNow);
    }

    private static void FollowFirstFinger(in WindowEvent e, bool isDown)
    {
        var at = devices.IndexOf(e.Device);
        if (at < 0 || touches[at].Finger != 0)
            return;
        MousePosition = e.Position;
        SetButton(0, isDown);
    }

    private static void SetButton(int button, bool isDown)
    {
        if ((uint)button >= buttonsDown.Length || buttonsDown[button] == isDown)
            return;
        buttonsDown[button] = isDown;
        (isDown ? buttonsPressed : buttonsReleased)[button] = true;
    }

    private static void ReleaseAll()
    {
        for (var i = 0; i < touches.Count; i++)
            End(devices[i], touches[i].Position, TouchPhase.Canceled);
        for (var button = 0; button < buttonsDown.Length; button++)
            SetButton(button, false);
        keysReleased.UnionWith(keysDown);
        keysDown.Clear();
        Composition = "";
    }

    private static float Spread()
    {
        Touch? first = null;
        foreach (var touch in touches)
        {
            if (!touch.IsDown)
                continue;
            if (first is { } other)
                return Vector2.Distance(other.Position, touch.Position);
            first = touch;
        }
        return 0;
    }

    private static float Direction(Key one, Key other) => IsDown(one) || IsDown(other) ? 1 : 0;
}
