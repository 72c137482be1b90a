using Stage;

namespace BrixGame;

/// <summary>The one place where the game learns of gestures.</summary>
[ForScripts]
public sealed partial class InputManager
{
    private GestureRecognizer? recognizer;

    public event TouchEventHandler? OnSimpleTap, OnDoubleTap, OnLongTap, OnLongTapStart, OnLongTapEnd;

    public event TouchEventHandler? OnDragStart, OnDrag, OnDragEnd, OnSwipeStart, OnSwipe, OnSwipeEnd;

    public event TouchEventHandler? OnTwist, OnPinchIn, OnPinchOut, OnPinchEnd, OnTwistEnd;

    public event TouchEventHandler? OnTouchUp, OnTouchDown, OnShortTap, OnUIElementTouchUp, OnUIElementDrag;

    public static InputManager Inst { get; } = new();

    /// <summary>Layers of things in the scene that can be picked, a bit each.</summary>
    public int PickableLayers
    {
        get => Recognizer.Picker.PickableLayers;
        set => Recognizer.Picker.PickableLayers = value;
    }

    /// <summary>Where several things lie under the finger, the first of these layers that has one of them wins.</summary>
    public IReadOnlyList<int> PriorityLayer
    {
        get => Recognizer.Picker.PriorityLayer;
        set => Recognizer.Picker.PriorityLayer = value;
    }

    /// <summary>Seconds until a resting finger makes a long tap.</summary>
    public float LongTapTime
    {
        get => Recognizer.LongTapTime;
        set => Recognizer.LongTapTime = value;
    }

    private GestureRecognizer Recognizer => recognizer ?? throw new InvalidOperationException("Please initialize the input manager first");

    /// <summary>Begins to listen. Handlers may be added before.</summary>
    public void Initialize()
    {
        if (recognizer is not null)
            return;

        var host = new SceneObject("Glidepad");
        host.KeepAcrossScenes();
        recognizer = host.Add<GestureRecognizer>();
        recognizer.Recognized = Forward;
    }

    /// <summary>Stops listening. The handlers stay, for the next <see cref="Initialize"/>.</summary>
    public void Destroy()
    {
        StageObject.Destroy(recognizer?.SceneObject);
        recognizer = null;
        DestroyJoysticks();
    }

    /// <summary>Lets the player touch what the camera shows.</summary>
    public void SetPickCamera(Camera camera) => Recognizer.Picker.Add(camera);

    public void RemovePickCamera(Camera camera) => Recognizer.Picker.Remove(camera);

    /// <summary>A finger on what these cameras show of these layers counts as being over the UI.</summary>
    public void SetupUiCameras(IEnumerable<Camera> cameras, int layers) => Recognizer.Picker.SetUpControls(cameras, layers);

    private void Forward(GestureKind kind, TouchGesture gesture)
    {
        var handlers = kind switch
        {
            GestureKind.SimpleTap => OnSimpleTap,
            GestureKind.DoubleTap => OnDoubleTap,
            GestureKind.LongTap => OnLongTap,
            GestureKind.LongTapStart => OnLongTapStart,
            GestureKind.LongTapEnd => OnLongTapEnd,
            GestureKind.DragStart => OnDragStart,
            GestureKind.Drag => OnDrag,
            GestureKind.DragEnd => OnDragEnd,
            GestureKind.SwipeStart => OnSwipeStart,
            GestureKind.Swipe => OnSwipe,
            GestureKind.SwipeEnd => OnSwipeEnd,
            GestureKind.Twist => OnTwist,
            GestureKind.TwistEnd => OnTwistEnd,
            GestureKind.PinchIn => OnPinchIn,
            GestureKind.PinchOut => OnPinchOut,
            GestureKind.PinchEnd => OnPinchEnd,
            GestureKind.TouchDown => OnTouchDown,
            GestureKind.TouchUp => OnTouchUp,
            GestureKind.ShortTap => OnShortTap,
            GestureKind.UIElementTouchUp => OnUIElementTouchUp,
            _ => OnUIElementDrag,
        };
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler(gesture);
            }
            catch (Exception e)
            {
                Log.Error($"A listener to {kind} failed: {e}");
            }
        }
    }
}
