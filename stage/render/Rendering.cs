using System.Numerics;

namespace Stage;

/// <summary>Draws the picture: every active camera in its order.</summary>
public static class Rendering
{
    // A camera may draw while another one is being prepared: each depth of calls has a queue of its own.
    private static readonly Stack<DrawQueue> spareQueues = [];

    /// <summary>Late frames in a row, more or less, after which smooth edges are too much for a machine.</summary>
    private const int TooSlow = 90;

    private static int slowness;
    private static bool isScreenStale;
    private static Material? dimming;

    static Rendering() => Lighting.Reset();

    /// <summary>The window's picture; null without a window.</summary>
    public static RenderTexture? Screen
    {
        get
        {
            if (isScreenStale)
                CatchUp();
            return Device?.Screen;
        }
    }

    /// <summary>How bright the window shines, up to 1. As with a screen's lamp, the picture itself and what is saved of it stay as they are.</summary>
    public static float Brightness { get; set; } = 1;

    /// <summary>Whether the edges of models are smoothed. Without a graphics card that ends by itself when the frames come late.</summary>
    public static bool SmoothsEdges { get; set; } = true;

    /// <summary>How many bones may move a vertex, 4 or 2. Of more than that the heaviest count.</summary>
    public static int BonesPerVertex { get; set; } = 4;

    /// <summary>How far away things keep their detail, 1 being as they were made. Whoever switches detail may ask; the stage switches none.</summary>
    public static float LodBias { get; set; } = 1;

    /// <summary>Whether anybody sees the window. If not, a frame does everything but fill the window's pixels; other pictures are drawn as ever.</summary>
    internal static bool IsWatched { get; set; } = true;

    internal static GlDevice? Device { get; set; }

    /// <summary>Draws a picture over the whole of another one. They may be the same.</summary>
    public static void Copy(Texture source, RenderTexture target) => Copy(source, target, StandardMaterials.Copy);

    /// <summary>Draws a picture over the whole of another one, as the material's "_MainTex", through one pass or all in turn. They may be the same.</summary>
    public static void Copy(Texture source, RenderTexture target, Material material, int pass = -1)
    {
        if (Device is null)
            return;
        if (source != target)
        {
            Device.Copy(source, target, material, pass);
            return;
        }
        // A picture cannot be read while it is drawn.
        var spare = RenderTexture.Borrow(source.Width, source.Height);
        Device.Copy(source, spare, StandardMaterials.Copy, -1);
        Device.Copy(spare, target, material, pass);
        RenderTexture.Return(spare);
    }

    /// <summary>Lets the cameras that see the layer draw a mesh in this frame, and in no other.</summary>
    public static void DrawMesh(Mesh mesh, in Matrix4x4 place, Material material, int layer = LayerDef.Default) => PassingMeshes.Add(mesh, place, material, layer);

    /// <summary>Draws a mesh over a picture at once; x and y of its vertices are pixels from the lower left.</summary>
    public static void DrawOver(RenderTexture target, Mesh mesh, Material material) => Device?.DrawOver(target, mesh, material);

    /// <summary>The pixels of a picture as the graphics card has it, rows from the bottom up; waits until it is drawn.</summary>
    public static byte[] Read(RenderTexture source) => Device?.Read(source) ?? new byte[source.Width * source.Height * 4];

    /// <summary>Saves the window's picture.</summary>
    public static void SaveScreen(string file)
    {
        if (Screen is { } screen)
            File.WriteAllBytes(file, Pictures.EncodePng(Read(screen), screen.Width, screen.Height));
    }

    /// <summary>The window's picture at its <see cref="Brightness"/>. It holds until something else is drawn.</summary>
    internal static RenderTexture Shown()
    {
        var screen = Screen!;
        if (Brightness >= 1)
            return screen;

        if (!dimming)
            dimming = new Material(StandardMaterials.Copy);
        dimming!.Color = new Color(Brightness, Brightness, Brightness);
        var dimmed = RenderTexture.Borrow(screen.Width, screen.Height);
        Copy(screen, dimmed, dimming);
        RenderTexture.Return(dimmed);
        return dimmed;
    }

    /// <summary>Hears of every frame whether it came in time.</summary>
    internal static void TellPace(bool isLate)
    {
        if (!SmoothsEdges || Device is not { IsSoftware: true })
            return;
        // Now and then a frame is late whatever is drawn, as when a scene is loaded.
        slowness = Math.Max(0, slowness + (isLate ? 1 : -3));
        if (slowness > TooSlow)
            SmoothsEdges = false;
    }

    internal static void Draw()
    {
        isScreenStale = false;
        Renderers.Tidy();
        Light.Shine();
        Device?.BeginFrame((int)Camera.ScreenSize.X, (int)Camera.ScreenSize.Y);
        for (var i = 0; i < Camera.All.Count; i++)
            Draw(Camera.All[i]);
        Device?.Flush();
        Renderers.TellVisibility();
        RenderTexture.FreeUnused();
        isScreenStale = !IsWatched;
    }

    /// <param name="once">A replacement for this picture, in place of the camera's own.</param>
    internal static void Draw(Camera camera, Replacement? once = null)
    {
        camera.TellBeforeRender();
        if (!spareQueues.TryPop(out var queue))
            queue = new DrawQueue();
        queue.Replacement = once ?? camera.Replacement;
        Gather(queue, camera);
        if (Device is { } device)
        {
            var target = camera.Target ? camera.Target! : device.Screen;
            var wasDry = device.IsDry;
            device.IsDry = !IsWatched && !camera.Target;
            device.Draw(queue, camera, target);
            ApplyEffects(camera, target);
            device.IsDry = wasDry;
        }
        queue.Clear();
        spareQueues.Push(queue);
        camera.TellAfterRender();
    }

    internal static void Gather(DrawQueue queue, Camera camera)
    {
        var frustum = camera.Frustum;
        for (var i = 0; i < Renderers.Count; i++)
        {
            if (Renderers.At(i) is not { } renderer || !renderer.IsSeenBy(camera, frustum))
                continue;
            renderer.SeenIn = Time.FrameCount;
            try
            {
                renderer.TellBeforeDraw();
                renderer.Draw(queue, camera);
            }
            catch (Exception e)
            {
                Guard.Report(renderer, e);
            }
        }
        PassingMeshes.Draw(queue, camera);
        Canvases.Draw(queue, camera);
        queue.Sort();
    }

    /// <summary>Somebody wants the picture of a frame that nobody was to see.</summary>
    private static void CatchUp()
    {
        var wasWatched = IsWatched;
        IsWatched = true;
        Draw();
        IsWatched = wasWatched;
    }

    private static void ApplyEffects(Camera camera, RenderTexture target)
    {
        var components = camera.SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is not IImageEffect effect || !components[i].IsActive)
                continue;
            var source = RenderTexture.Borrow(target.Width, target.Height);
            Copy(target, source);
            try
            {
                effect.Apply(source, target);
            }
            catch (Exception e)
            {
                Guard.Report(components[i], e);
            }
            RenderTexture.Return(source);
        }
    }
}
