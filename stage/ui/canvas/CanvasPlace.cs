/*
 * Condenses the camera's pose, its picture size, the distance and the scale into one value that
 * can be compared as a whole.
 */
using System.Numerics;

namespace Stage;

/// <summary>All that decides where a topmost canvas stands; while it stays the same, nothing has to move.</summary>
internal readonly record struct CanvasPlace
{
    public readonly Vector3 Position;
    public readonly Quaternion Rotation = Quaternion.Identity;
    public readonly Vector2 Pixels;
    public readonly float UnitsPerPixel = 1;
    public readonly float Scale;

    public CanvasPlace(Camera? camera, float distance, float scale)
    {
        Scale = scale;
        Pixels = Camera.ScreenSize;
        if (!camera)
            return;
        Pixels = camera!.PixelSize;
        Rotation = camera.Transform.Rotation;
        Position = camera.Transform.Position + camera.Transform.Forward * distance;
        // Half the visible height: degrees times pi / 360 is half the angle in radians. With 60
        // degrees at distance 10 that is about 5.77.
        var height = camera.IsOrthographic ? camera.OrthographicSize : MathF.Tan(camera.FieldOfView * MathF.PI / 360) * distance;
        UnitsPerPixel = 2 * height / Pixels.Y;
    }
}
