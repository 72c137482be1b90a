using System.Numerics;
using Builder.Sprites;
using SkiaSharp;
using Stage;

namespace Builder.Levels;

/// <summary>Paints the soft shadows that things throw on a land, as seen from above.</summary>
internal sealed class LightmapPainter(LandSource land, Relief relief)
{
    private const int PixelsPerUnit = 10;

    /// <summary>What is left of the light where the sun does not reach: that of the sky, and of the grass around.</summary>
    private static readonly SKColor shade = new(150, 176, 200);

    /// <summary>The area that the picture shows.</summary>
    private static (Vector2 Corner, Vector2 Size) FrameOf(LandSource land) => (land.Origin - new Vector2(land.Rim), land.Size + new Vector2(2 * land.Rim));

    /// <summary>Where the second uv of a chunk's meshes lies in the picture.</summary>
    public static Vector4 ScaleOffsetOf(LandSource land, int chunk)
    {
        var (corner, size) = FrameOf(land);
        var offset = (land.CornerOf(chunk) - corner) / size;
        return new Vector4(land.ChunkSize / size, offset.X, offset.Y);
    }

    public byte[] Paint(IReadOnlyList<(Thing Thing, Mesh Mesh)> things)
    {
        var (corner, size) = FrameOf(land);
        var info = new SKImageInfo((int)(size.X * PixelsPerUnit), (int)(size.Y * PixelsPerUnit), SKColorType.Rgba8888, SKAlphaType.Premul);
        using var surface = SKSurface.Create(info);
        var canvas = surface.Canvas;
        canvas.Clear(SKColors.White);
        canvas.Scale(info.Width / size.X, -info.Height / size.Y);
        canvas.Translate(-corner.X, -corner.Y - size.Y);
        // The picture's edge is repeated over all the ground beyond it, and must be without shadows.
        if (land.Rim > 0)
            canvas.ClipRect(SKRect.Inflate(SKRect.Create(corner.X, corner.Y, size.X, size.Y), -0.3f, -0.3f));

        PaintShadows(canvas, things, -Vector3.UnitY, blur: 0.5f, strength: 0.5f);
        PaintShadows(canvas, things, Lighting.AfternoonSun, blur: 0.13f, strength: 0.85f);
        using var pixels = surface.PeekPixels();
        return SheetMaker.EncodePng(pixels.GetPixelSpan().ToArray(), info.Width, info.Height);
    }

    private void PaintShadows(SKCanvas canvas, IReadOnlyList<(Thing Thing, Mesh Mesh)> things, Vector3 light, float blur, float strength)
    {
        using var softness = SKImageFilter.CreateBlur(blur, blur);
        using var layer = new SKPaint { ImageFilter = softness, BlendMode = SKBlendMode.Multiply, Color = SKColors.White.WithAlpha((byte)(strength * byte.MaxValue)) };
        using var paint = new SKPaint { Color = shade };
        canvas.SaveLayer(layer);
        foreach (var (thing, mesh) in things)
        {
            // The ground under a thing counts as a plane.
            var (toWorld, normal) = (thing.ToWorld, relief.NormalAt(thing.Place));
            var corners = Array.ConvertAll(mesh.Vertices, vertex =>
            {
                var point = Vector3.Transform(vertex, toWorld);
                point += light * (Vector3.Dot(thing.Position - point, normal) / Vector3.Dot(light, normal));
                return new SKPoint(point.X, point.Z);
            });
            using var triangles = SKVertices.CreateCopy(SKVertexMode.Triangles, corners, null, null, Array.ConvertAll(mesh.Indices, static index => (ushort)index));
            canvas.DrawVertices(triangles, SKBlendMode.Modulate, paint);
        }
        canvas.Restore();
    }
}
