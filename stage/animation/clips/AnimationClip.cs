namespace Stage;

/// <summary>A movement that a <see cref="ClipPlayer"/> plays: curves for bones and for numbers of components.</summary>
public sealed class AnimationClip(string name, float length, BoneTrack[]? bones = null, ValueTrack[]? values = null) : StageObject
{
    public override string Name { get; set; } = name;

    /// <summary>In seconds.</summary>
    public float Length { get; } = length;

    public WrapMode Wrap { get; set; }

    public BoneTrack[] Bones { get; } = bones ?? [];

    public ValueTrack[] Values { get; } = values ?? [];

    /// <summary>Reads a compiled clip; a damaged one throws <see cref="InvalidDataException"/>.</summary>
    public static AnimationClip Read(byte[] bytes, string name) => ClipFile.Read(bytes, name);

    public byte[] Write() => ClipFile.Write(this);
}
