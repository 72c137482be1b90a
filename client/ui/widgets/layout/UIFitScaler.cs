using Stage;

namespace BrixGame;

/// <summary>Lets its canvas follow the height of a screen that is wider than the reference, and the width of any other: nothing is cut off.</summary>
public class UIFitScaler : Behaviour
{
    /// <summary>The screen's width by its height; -1 until it was measured.</summary>
    public static float curAspect { get; private set; } = -1;

    protected override void OnCreate()
    {
        curAspect = Camera.ScreenSize.X / Camera.ScreenSize.Y;
        if (Get<CanvasScaler>() is { } scaler)
            scaler.Match = curAspect > scaler.ReferenceResolution.X / scaler.ReferenceResolution.Y ? 1 : 0;
    }
}
