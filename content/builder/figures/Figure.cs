using System.Numerics;

namespace Builder.Figures;

/// <summary>Solids to be drawn as a sprite, and how.</summary>
internal sealed class Figure
{
    /// <summary>Pixels.</summary>
    public int Width { get; set; }

    public int Height { get; set; }

    /// <summary>The side of the square of tiles that it stands on: the picture's lower edge is the tip of their diamond. 0 for icons, which fill their picture.</summary>
    public float Tiles { get; set; }

    /// <summary>How many pixels are drawn for one of the farm's.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Whether it is shown at half its size.</summary>
    public bool IsDouble { get; set; }

    /// <summary>The tilt of an icon's view in degrees; the farm is always seen from 30.</summary>
    public float Tilt { get; set; } = 24;

    /// <summary>Degrees about the vertical axis.</summary>
    public float Turn { get; set; }

    /// <summary>How dark the shadow on the ground is.</summary>
    public float Shadow { get; set; } = 0.55f;

    public bool IsMirrored { get; set; }

    public List<Triangle> Triangles { get; } = [];

    /// <summary>The texts that it was made of.</summary>
    public List<string> Sources { get; } = [];

    /// <summary>Puts another figure's solids into this one.</summary>
    public void Add(IEnumerable<Triangle> others, Matrix4x4 place)
    {
        foreach (var t in others)
            Triangles.Add(t with
            {
                A = Vector3.Transform(t.A, place),
                AB = Vector3.TransformNormal(t.AB, place),
                AC = Vector3.TransformNormal(t.AC, place),
                NormalA = Vector3.Normalize(Vector3.TransformNormal(t.NormalA, place)),
                NormalB = Vector3.Normalize(Vector3.TransformNormal(t.NormalB, place)),
                NormalC = Vector3.Normalize(Vector3.TransformNormal(t.NormalC, place)),
            });
    }

    public void Mirror()
    {
        var all = Triangles.ToList();
        Triangles.Clear();
        Add(all, Matrix4x4.CreateScale(-1, 1, 1));
    }
}
