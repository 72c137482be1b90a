using System.Numerics;
using Builder.Sprites;

namespace Builder.Figures;

/// <summary>Draws figures: warm light from the upper left, cool light from the sky, soft shadows.</summary>
internal sealed class FigurePainter
{
    /// <summary>A tile is 128 pixels wide and one unit long: its diagonal lies across the picture.</summary>
    private const float PixelsPerUnit = 128 / 1.41421356f;

    /// <summary>To be counted up when the same figure would look different than before: drawn ones are kept.</summary>
    private const int Style = 1;

    private const int SkyRays = 3;
    private const float SkyReach = 0.9f;

    private static readonly Vector3 sun = new(1.28f, 1.2f, 1.16f);
    private static readonly Vector3 sky = new(0.68f, 0.71f, 0.82f);
    private static readonly Vector3 ground = new(0.42f, 0.39f, 0.26f);
    private static readonly Vector3 shadowColor = new(0.03f, 0.08f, 0.05f);

    private readonly Figure figure;
    private readonly RayScene scene;
    private readonly Vector3 right, up, forward, toSun;
    /// <summary>Looks through a pixel, along each side. Pictures that are shown at half their size need fewer.</summary>
    private readonly int grid;

    /// <summary>The looks of a pixel, its corners first.</summary>
    private readonly int[] order;

    /// <summary>Whether it stands on ground that is not in the picture, hides what is below, and takes its shadow.</summary>
    private readonly bool hasGround;
    private readonly float scale;
    private readonly Vector2 middle;
    private readonly Vector3[] sunRays, shadowRays, skyRays;
    private readonly float reach;

    private FigurePainter(Figure figure)
    {
        this.figure = figure;
        hasGround = figure.Tiles > 0 && figure.Shadow > 0;
        grid = figure.IsDouble ? 2 : 3;
        order = grid == 2 ? [0, 1, 2, 3] : [0, 8, 2, 6, 4, 1, 3, 5, 7];
        scene = new RayScene([.. figure.Triangles]);
        var isIcon = figure.Tiles == 0;
        var tilt = float.DegreesToRadians(isIcon ? figure.Tilt : 30);
        var yaw = float.DegreesToRadians(isIcon ? 20 : 45) + float.DegreesToRadians(figure.Turn);
        // Seen from above and in front, with the front's side on the right.
        forward = -new Vector3(MathF.Sin(yaw) * MathF.Cos(tilt), MathF.Sin(tilt), MathF.Cos(yaw) * MathF.Cos(tilt));
        right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, forward));
        up = Vector3.Cross(forward, right);
        var toViewer = -Vector3.Normalize(forward with { Y = 0 });
        // Icons look at the player: their faces get more of the light.
        toSun = Vector3.Normalize(-0.6f * right + (isIcon ? 1 : 1.3f) * Vector3.UnitY + (isIcon ? 0.95f : 0.6f) * toViewer);

        (scale, middle) = isIcon
            ? Fit()
            : (PixelsPerUnit * figure.Scale, new Vector2(0, (figure.Height / 2f - figure.Tiles * 32 * figure.Scale) / (PixelsPerUnit * figure.Scale)));
        reach = isIcon ? figure.Width / scale * 0.45f : SkyReach;
        sunRays = [.. Enumerable.Range(0, grid * grid).Select(i => Vector3.Normalize(toSun + 0.09f * (Spiral(i, grid * grid, out var y) * right + y * up)))];
        // On the ground the sun stands higher, so that shadows stay near what casts them.
        var overhead = Vector3.Normalize(-0.25f * right + 1.3f * Vector3.UnitY + 0.05f * toViewer);
        shadowRays = [.. Enumerable.Range(0, grid * grid).Select(i => Vector3.Normalize(overhead + 0.16f * (Spiral(i, grid * grid, out var y) * right + y * up)))];
        skyRays = [.. Enumerable.Range(0, grid * grid * SkyRays).Select(i => HalfBall(i * 0.61803f % 1, (i + 0.5f) / (grid * grid * SkyRays)))];
    }

    public static SpritePicture Draw(Figure figure, PixelCache? cache)
    {
        var size = figure.Width * figure.Height * 4;
        var pixels = cache?.Get(Hashing.Of([$"{Style}", .. figure.Sources]), size, () => new FigurePainter(figure).Draw()) ?? new FigurePainter(figure).Draw();
        return new SpritePicture("", figure.Width, figure.Height, pixels) { IsDouble = figure.IsDouble };
    }

    private byte[] Draw()
    {
        var pixels = new byte[figure.Width * figure.Height * 4];
        Parallel.For(0, figure.Height, y =>
        {
            for (var x = 0; x < figure.Width; x++)
            {
                var color = Pixel(x, y);
                var at = (y * figure.Width + x) * 4;
                for (var i = 0; i < 4; i++)
                    pixels[at + i] = (byte)(Math.Clamp(color[i], 0, 1) * 255 + 0.5f);
            }
        });
        return pixels;
    }

    /// <summary>The middle of many looks through one pixel, its colour multiplied by its alpha.</summary>
    private Vector4 Pixel(int x, int y)
    {
        var sum = Vector4.Zero;
        var (shadow, shadows, misses, looks) = (0f, 0, 0, 0);
        var (darkest, brightest) = (new Vector3(float.MaxValue), Vector3.Zero);
        foreach (var i in order)
        {
            // Where the corners look alike, the rest will too.
            if (looks == 4 && (misses == 4 || misses == 0 && (brightest - darkest).LengthSquared() < 0.0015f))
                break;
            looks++;
            var across = (x + (i % grid + 0.5f) / grid - figure.Width / 2f) / scale + middle.X;
            var along = (figure.Height / 2f - y - (i / grid + 0.5f) / grid) / scale + middle.Y;
            var origin = right * across + up * along - forward * 50;
            var hit = scene.Cast(origin, forward, out var distance, out var u, out var v);
            if (hit >= 0 && (!hasGround || (origin + forward * distance).Y > -0.001f))
            {
                var light = Surface(origin + forward * distance, scene[hit], u, v, i);
                (darkest, brightest) = (Vector3.Min(darkest, light), Vector3.Max(brightest, light));
                sum += new Vector4(light, 1);
                continue;
            }
            // Shadows are soft: a few looks at the ground are enough.
            misses++;
            if (!hasGround || misses % 2 == 0)
                continue;
            shadow += Shadow(origin - forward * (origin.Y / forward.Y), i);
            shadows++;
        }
        if (shadow > 0)
        {
            // They end before the picture does.
            var fade = MathF.Min(1, MathF.Min(MathF.Min(x, figure.Width - 1 - x), MathF.Min(y, figure.Height - 1 - y)) / (figure.Width * 0.08f));
            sum += new Vector4(shadowColor, 1) * (figure.Shadow * fade * shadow / shadows * misses);
        }
        if (sum.W <= 0)
            return default;
        // Colours are mixed as light and shown as the eye sees them.
        var mixed = new Vector3(sum.X, sum.Y, sum.Z) / sum.W;
        return new Vector4(Shown(mixed.X), Shown(mixed.Y), Shown(mixed.Z), 1) * (sum.W / looks);
    }

    private Vector3 Surface(Vector3 point, in Triangle triangle, float u, float v, int sample)
    {
        var normal = triangle.Normal(u, v);
        return Light(point, Vector3.Dot(normal, forward) > 0.2f ? -normal : normal, sample) * triangle.Color(u, v);
    }

    private Vector3 Light(Vector3 point, Vector3 normal, int sample)
    {
        point += normal * 0.004f;
        var facing = Vector3.Dot(normal, toSun);
        // Light creeps a little around edges: things look soft.
        var light = facing > -0.15f && !scene.IsBlocked(point, sunRays[sample], 10) ? sun * MathF.Max(0, (facing + 0.15f) / 1.15f) : Vector3.Zero;
        var open = Openness(point, normal, sample);
        var fromAbove = normal.Y * 0.5f + 0.5f;
        return light * 0.8f + Vector3.Lerp(ground, sky, fromAbove) * open;
    }

    private float Openness(Vector3 point, Vector3 normal, int sample)
    {
        var side = Vector3.Normalize(MathF.Abs(normal.Y) > 0.9f ? new Vector3(0, normal.Z, -normal.Y) : new Vector3(normal.Z, 0, -normal.X));
        var other = Vector3.Cross(normal, side);
        var open = 0;
        for (var i = 0; i < SkyRays; i++)
        {
            var ray = skyRays[sample * SkyRays + i];
            var direction = side * ray.X + other * ray.Y + normal * ray.Z;
            // Near things take more light than far ones: each ray sees its own distance.
            var far = reach * ((i * 4 + sample * 5) % 9 + 1) / 9;
            var isBlocked = scene.IsBlocked(point, direction, far) || hasGround && direction.Y < 0 && point.Y / -direction.Y < far * 0.5f;
            open += isBlocked ? 0 : 1;
        }
        return (float)open / SkyRays;
    }

    /// <summary>How much of the light the figure takes from the ground beside it.</summary>
    private float Shadow(Vector3 point, int sample)
    {
        point.Y += 0.002f;
        var dark = (scene.IsBlocked(point, shadowRays[sample], 10) ? 0.65f : 0) + 0.6f * (1 - Openness(point, Vector3.UnitY, sample)) - 0.05f;
        return Math.Clamp(dark, 0, 1);
    }

    /// <summary>Chooses scale and middle so that the figure fills its picture but for a small margin.</summary>
    private (float, Vector2) Fit()
    {
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var t in figure.Triangles)
            foreach (var corner in (ReadOnlySpan<Vector3>)[t.A, t.A + t.AB, t.A + t.AC])
            {
                var at = new Vector2(Vector3.Dot(corner, right), Vector3.Dot(corner, up));
                (min, max) = (Vector2.Min(min, at), Vector2.Max(max, at));
            }
        var size = max - min;
        return (MathF.Min((figure.Width - 6) / size.X, (figure.Height - 6) / size.Y), (min + max) / 2);
    }

    private static float Shown(float light)
    {
        // Bright light bends towards white instead of breaking off.
        light = light < 0.7f ? light : 0.7f + 0.3f * (1 - MathF.Exp(-(light - 0.7f) / 0.3f));
        return MathF.Pow(light, 1 / 2.2f);
    }

    private static float Spiral(int i, int count, out float y)
    {
        var (sin, cos) = MathF.SinCos(i * 2.399963f);
        var radius = MathF.Sqrt((i + 0.5f) / count);
        y = sin * radius;
        return cos * radius;
    }

    /// <summary>A direction over the half ball around z, more of them along it, as light counts.</summary>
    private static Vector3 HalfBall(float turn, float share)
    {
        var (sin, cos) = MathF.SinCos(turn * MathF.Tau);
        var across = MathF.Sqrt(share);
        return new Vector3(cos * across, sin * across, MathF.Sqrt(1 - share));
    }
}
