namespace Stage;

/// <summary>How a control shows its state.</summary>
public enum ControlLook
{
    /// <summary>Not at all; for controls that animate themselves.</summary>
    None,
    Color,
    Sprite,
}
