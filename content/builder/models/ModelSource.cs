namespace Builder.Models;

/// <summary>All that a model's source file says.</summary>
internal sealed class ModelSource
{
    public List<BoneSource> Bones { get; } = [];

    public List<SolidSource> Solids { get; } = [];

    public List<ClipSource> Clips { get; } = [];

    public BoneSource? Bone(string name) => Bones.Find(b => b.Name == name);
}
