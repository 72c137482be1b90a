using System.Numerics;

namespace Builder.Models;

/// <summary>A bone as its source describes it.</summary>
internal sealed class BoneSource(string name, BoneSource? parent, SourceLine line)
{
    public string Name { get; } = name;

    public BoneSource? Parent { get; } = parent;

    public SourceLine Line { get; } = line;

    public Vector3 Position { get; init; }

    public Vector3 Euler { get; init; }

    /// <summary>Whether the bone is the mirror image of its source: its solids are built the other way round.</summary>
    public bool IsMirrored { get; init; }

    public string Path => Parent is null ? Name : Parent.Path + "/" + Name;

    /// <summary>From the bone at rest into the model.</summary>
    public Matrix4x4 Place
    {
        get
        {
            var place = Matrix4x4.CreateFromQuaternion(Stage.Rotations.FromEuler(Euler));
            place.Translation = Position;
            return Parent is null ? place : place * Parent.Place;
        }
    }

    /// <summary>"left" for "right", "L" between blanks for "R", and the other way round.</summary>
    public static string OtherSide(string name) => name.Contains("left") || name.Contains(" L ")
        ? name.Replace("left", "right").Replace(" L ", " R ")
        : name.Replace("right", "left").Replace(" R ", " L ");
}
