/*
 * Builds a small landscape and a camera that films it into the given texture. Film places the
 * camera, lays three hills with MakeHill and sets up the listed figures through the caller's
 * loader. The camera sees a single layer, so hills and figures must all be put on it.
 */
using System.Numerics;
using Stage;

namespace Tests.Gallery;

/// <summary>A corner of a farm, filmed by a camera of its own.</summary>
internal static class FarmPicture
{
    private static readonly (string Model, float X, float Z, float Turn)[] figures =
    [
        ("windmill", 2.7f, 3.5f, 195),
        ("cow", -3.1f, 1.6f, 130),
        ("hen", 0.9f, -1.6f, 215),
        ("hen", 1.7f, -0.9f, 160),
        ("farmer-girl", -1, -0.6f, 172),
    ];

    public static void Film(RenderTexture picture, Func<string, Model> load)
    {
        var eye = new SceneObject("Farm Camera").Add<Camera>();
        (eye.Target, eye.Clear, eye.FieldOfView, eye.CullingMask) = (picture, CameraClear.Sky, 28, 1 << LayerDef.SceneObj);
        eye.Transform.Position = new Vector3(0, 2.6f, -11);
        eye.Transform.LookAt(new Vector3(0, 1.5f, 0));

        // The meadow is almost flat: raised by 0.02 from -0.02, its middle lies at height 0, where
        // the figures stand. The two hills behind it are higher and paler.
        MakeHill(new Vector3(0, -0.02f, 2), new Vector2(26, 11), 0.02f, "#a9d670", "#8cc455");
        MakeHill(new Vector3(-6, -0.6f, 14), new Vector2(13, 6), 2.4f, "#b5dc86", "#9fce6c");
        MakeHill(new Vector3(7, -0.6f, 17), new Vector2(15, 6), 2.9f, "#c3e39a", "#aed781");
        foreach (var (model, x, z, turn) in figures)
        {
            var figure = load(model + ".model").Create();
            figure.Name = model;
            figure.SetLayerDeep(LayerDef.SceneObj);
            figure.Transform.Position = new Vector3(x, 0, z);
            figure.Transform.Euler = new Vector3(0, turn, 0);
        }
    }

    /// <summary>A round hill: rings of corners from the top down.</summary>
    private static void MakeHill(Vector3 at, Vector2 radius, float height, string top, string foot)
    {
        const int rings = 8, around = 40;
        Assert.True(Color.TryParse(top, out var light));
        Assert.True(Color.TryParse(foot, out var dark));
        var mesh = new Mesh("hill") { Vertices = new Vector3[(rings + 1) * around], Normals = new Vector3[(rings + 1) * around], Colors = new Color32[(rings + 1) * around] };
        var indices = new List<int>();
        // Ring 0 is the top, where all 40 corners share one point, and ring 8 is the foot. That
        // makes 9 times 40, or 360 corners.
        for (var ring = 0; ring <= rings; ring++)
            for (var i = 0; i < around; i++)
            {
                var share = ring / (float)rings;
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / around);
                var corner = ring * around + i;
                // The height follows a quarter of a cosine: full at the top, about 0.71 of it at
                // ring 4 and 0 at the foot.
                mesh.Vertices[corner] = new Vector3(cos * radius.X * share, height * MathF.Cos(share * MathF.PI / 2), sin * radius.Y * share);
                // Not the exact slope but a soft lean outwards. At the foot of a hill 2.4 high it
                // is 0.6 sideways to 1 up, before normalizing.
                mesh.Normals[corner] = Vector3.Normalize(new Vector3(cos * share * height / 4, 1, sin * share * height / 4));
                mesh.Colors[corner] = (Color32)Color.Lerp(light, dark, share);
                // The last ring has no ring below it to join to.
                if (ring == rings)
                    continue;
                // The remainder closes the ring: after corner 39 comes corner 0 of the same ring.
                var next = ring * around + (i + 1) % around;
                // Two triangles join this edge to the ring below. Corner 0 gives 0, 1, 41 and 0,
                // 41, 40.
                indices.AddRange([corner, next, next + around, corner, next + around, corner + around]);
            }
        mesh.Indices = [.. indices];
        var hill = new SceneObject("hill") { Layer = LayerDef.SceneObj };
        hill.Transform.Position = at;
        hill.Add<MeshRenderer>().Mesh = mesh;
    }
}
