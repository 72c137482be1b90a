using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage;

/// <summary>A vertex as the graphics card gets it.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
internal struct GlVertex
{
    public const int Size = 44;

    public Vector3 Position;
    public Vector3 Normal;
    public Vector2 Uv;
    public Vector2 Uv2;
    public Color32 Color;
}
