using System.Numerics;
using BrixEngine.Implement;
using Stage;

namespace BrixEngine;

/// <summary>Draws a beam between two objects: a band that faces the camera, along which its texture runs.</summary>
public sealed class LinkEffect : Behaviour
{
    private const string MainTexture = "_MainTex";

    /// <summary>Gets the tiling and offset, so beams that share it show the same.</summary>
    public Material? material;

    public int layer;
    public float m_fScrollSpeedX;
    public float m_fScrollSpeedY = -0.8f;
    public float m_fTilingX = 1;
    public float m_fTilingY = 0.1f;
    public float m_fOffsetX;
    public float m_fOffsetY;

    /// <summary>From the middle to the edge.</summary>
    public float width = 1;

    public SceneObject? startGo;
    public SceneObject? endGo { get => End.Present?.SceneObject; set => End = new EntityPart(null, value?.Transform); }

    internal EntityPart End { private get; set; }

    private Mesh? mesh;

    /// <summary>Where the band lay in the last frame; its y axis runs along the beam.</summary>
    public Matrix4x4 matrix { get; private set; } = Matrix4x4.Identity;

    protected override void OnCreate() => mesh = new Mesh("beam")
    {
        Vertices = [new(-1, -1, 0), new(1, -1, 0), new(-1, 1, 0), new(1, 1, 0)],
        Uv = [new(0, 0), new(1, 0), new(0, 1), new(1, 1)],
        Indices = [0, 1, 2, 1, 3, 2],
    };

    protected override void OnDestroy() => Destroy(mesh);

    /// <summary>Late, so that its ends are where the clips have put the bones.</summary>
    protected override void OnLateUpdate()
    {
        if (!material || !startGo || End.Present is not { } end || Camera.Main is not { } camera)
            return;

        m_fOffsetX += Time.Delta * m_fScrollSpeedX;
        m_fOffsetY += Time.Delta * m_fScrollSpeedY;
        material!.SetTextureScale(MainTexture, new Vector2(m_fTilingX, m_fTilingY));
        material.SetTextureOffset(MainTexture, new Vector2(m_fOffsetX % 1, m_fOffsetY % 1));

        var (from, to) = (startGo!.Transform.Position, end.Position);
        var (middle, along) = ((from + to) / 2, (to - from).Unit());
        var facing = Vector3.Cross(Vector3.Cross(along, (camera.Transform.Position - middle).Unit()), along);
        // A beam without length, or one seen from its end, shows nothing.
        if (facing.LengthSquared() < 1e-10f)
            return;

        matrix = Matrix4x4.CreateScale(width, Vector3.Distance(from, to) / 2, 1)
            * Matrix4x4.CreateFromQuaternion(Rotations.Look(facing, along))
            * Matrix4x4.CreateTranslation(middle);
        Rendering.DrawMesh(mesh!, matrix, material, layer);
    }
}
