namespace Stage;

/// <summary>The colours that tint a control in its states, and the seconds that a change takes.</summary>
[TemplateRecord]
public record struct ControlColors
{
    public ControlColors() { }

    public Color Normal { get; set; } = Color.White;

    public Color Pressed { get; set; } = new(0.9f, 0.88f, 0.85f);

    public Color Selected { get; set; } = Color.White;

    public Color Disabled { get; set; } = new(0.75f, 0.73f, 0.7f, 0.6f);

    public float FadeTime { get; set; } = 0.1f;

    public readonly Color this[ControlState state] => state switch
    {
        ControlState.Pressed => Pressed,
        ControlState.Selected => Selected,
        ControlState.Disabled => Disabled,
        _ => Normal,
    };
}
