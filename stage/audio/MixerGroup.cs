namespace Stage;

/// <summary>Sounds that are made louder, softer or silent together.</summary>
public sealed class MixerGroup(string name, MixerGroup? parent = null) : StageObject
{
    public override string Name { get; set; } = name;

    public float Volume { get; set; } = 1;

    public bool IsMuted { get; set; }

    /// <summary>Its own volume times that of the groups above.</summary>
    internal float Gain => IsMuted ? 0 : Volume * (parent?.Gain ?? 1);
}
