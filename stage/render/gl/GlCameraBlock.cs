using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage;

/// <summary>What every shader knows of the camera and the time, laid out as in prelude.glsl.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct GlCameraBlock
{
    public Matrix4x4 View;
    public Matrix4x4 Projection;
    public Matrix4x4 ViewProjection;
    public Vector4 CameraPosition;
    public Vector4 CameraForward;
    public Vector4 PictureSize;
    public Vector4 Time;
}
