namespace Stage;

/// <summary>Plays a clip while a parameter of the <see cref="Animator"/> lies in a range.</summary>
[TemplateRecord]
public sealed class AnimatorRule
{
    public string Parameter { get; set; } = "";

    public float Min { get; set; } = float.NegativeInfinity;

    public float Max { get; set; } = float.PositiveInfinity;

    public string Clip { get; set; } = "";

    /// <summary>Seconds in which the clip is faded in.</summary>
    public float Fade { get; set; } = 0.3f;
}
