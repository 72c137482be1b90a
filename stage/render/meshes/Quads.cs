using System.Numerics;

namespace Stage;

/// <summary>Flat meshes of two triangles.</summary>
internal static class Quads
{
    private static readonly int[] indices = [0, 1, 2, 0, 2, 3];

    /// <summary>A rectangle in the x-y plane that faces the camera.</summary>
    /// <param name="uv">Left, bottom, right, top.</param>
    public static Mesh Make(Rect area, Vector4 uv, string name = "") => new(name)
    {
        Vertices = [new(area.MinX, area.MinY, 0), new(area.MinX, area.MaxY, 0), new(area.MaxX, area.MaxY, 0), new(area.MaxX, area.MinY, 0)],
        Uv = [new(uv.X, uv.Y), new(uv.X, uv.W), new(uv.Z, uv.W), new(uv.Z, uv.Y)],
        Indices = indices,
    };

    /// <summary>Covers a whole picture when its vertices are taken as they are.</summary>
    public static Mesh FullPicture() => Make(new Rect(-1, -1, 2, 2), new Vector4(0, 0, 1, 1), "full picture");
}
