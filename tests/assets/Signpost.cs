/*
 * Serves the template tests as a target, filled from JSON and read back by their assertions.
 */
using System.Numerics;
using Stage;

namespace Tests.Content;

/// <summary>A component with a value of every kind.</summary>
public sealed class Signpost : Component
{
    /// <summary>
    /// Lets a template set this private field, which the tests read through Secret.
    /// </summary>
    [TemplateValue]
    private int secret = 0;

    public float Height;
    public int Arms;
    public Side Side;
    public Vector2 Spot;
    public int layers;
    public int? Limit;
    public List<string> Names = [];
    public float[] Numbers = [];
    public Route[] Routes = [];
    public SceneObject? Board;
    public Signpost? Lamp;
    public Sprite? Picture;
    public Template? Pattern;

    /// <summary>
    /// Takes the value of the short form, so that "Signpost": "Lamp" sets the Label.
    /// </summary>
    [TemplateMain]
    public string Label { get; set; } = "";

    public Color Paint { get; set; }

    public int Secret => secret;

    public string? SeenOnCreate { get; private set; }

    /// <summary>
    /// Keeps the label that Board's signpost has at this moment, which shows whether the other
    /// objects already had their values.
    /// </summary>
    protected internal override void OnCreate() => SeenOnCreate = Board?.Get<Signpost>()?.Label;
}
