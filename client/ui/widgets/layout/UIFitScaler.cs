using Stage;

namespace BrixGame;

/// <summary>Lets its canvas follow the height of a screen that is wider than the reference, and the width of any other: nothing is cut off.</summary>
public class UIFitScaler : Behaviour
{
    /// <summary>The screen's width by its height; -1 until it was measured.</summary>
    public static float curAspect { get; private set; } = -1;

    // A desktop may give the window another shape at any time.
    protected override void OnEnable()
    {
        Fit();
        Screen.Resized += Fit;
    }

    protected override void OnDisable() => Screen.Resized -= Fit;

    private void Fit()
    {
        curAspect = Camera.ScreenSize.X / Camera.ScreenSize.Y;
        if (Get<CanvasScaler>() is { } scaler)
            scaler.Match = curAspect > scaler.ReferenceResolution.X / scaler.ReferenceResolution.Y ? 1 : 0;
    }
}
