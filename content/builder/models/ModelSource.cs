namespace Builder.Models;

/// <summary>All that a model's source file says.</summary>
internal sealed class ModelSource
{
    public List<BoneSource> Bones { get; } = [];

    public List<SolidSource> Solids { get; } = [];

    public List<ClipSource> Clips { get; } = [];

    /// <summary>How large it becomes; 1 as it is written.</summary>
    public float Size { get; set; } = 1;

    /// <summary>Stands in front of the names of all clips.</summary>
    public string ClipPrefix { get; set; } = "";

    /// <summary>Whether clips put every bone back to its rest, also those that no clip moves: for figures whose bones others turn too.</summary>
    public bool IsFullyPosed { get; set; }

    /// <summary>Whether it is one of many: without the solids that are marked as fine, and with corners in place of curves.</summary>
    public bool IsCoarse { get; set; }

    public BoneSource? Bone(string name) => Bones.Find(b => b.Name == name);
}
