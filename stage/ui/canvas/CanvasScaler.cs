using System.Numerics;

namespace Stage;

/// <summary>Sets its canvas's scale so that a picture of the reference size fits the screen.</summary>
public sealed class CanvasScaler : Behaviour
{
    private (Vector2 Screen, Vector2 Reference, float Match) applied;

    public Vector2 ReferenceResolution { get; set => Set(ref field, value); } = new(720, 1280);

    /// <summary>0 follows the screen's width, 1 its height; between them both count by their shares.</summary>
    public float Match { get; set => Set(ref field, value); }

    /// <summary>The scale that the screen asks for, whatever the canvas has now.</summary>
    public float Scale { get; private set; } = 1;

    protected internal override void OnEnable()
    {
        applied = default;
        Apply();
    }

    /// <summary>Writes the scale when the screen or a setting has changed, and leaves what others write alone otherwise.</summary>
    internal void Apply()
    {
        if (Get<Canvas>() is not { Outer: null } canvas)
            return;
        var screen = canvas.Camera ? canvas.Camera!.PixelSize : Camera.ScreenSize;
        if (applied == (screen, ReferenceResolution, Match))
            return;
        applied = (screen, ReferenceResolution, Match);
        Scale = (1 - Match) * screen.X / ReferenceResolution.X + Match * screen.Y / ReferenceResolution.Y;
        canvas.ScaleFactor = Scale;
    }

    private void Set<T>(ref T field, T value)
    {
        field = value;
        if (IsActive)
            Apply();
    }
}
