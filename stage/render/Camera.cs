using System.Numerics;

namespace Stage;

/// <summary>Draws what its layers hold, as seen from its object along z.</summary>
public sealed class Camera : Behaviour
{
    private static readonly List<Camera> active = [];
    private float? aspect;

    /// <summary>Just before the camera draws: the last chance to move things for this picture.</summary>
    public event Action<Camera>? BeforeRender;

    /// <summary>When the camera's picture is finished, image effects included.</summary>
    public event Action<Camera>? AfterRender;

    /// <summary>The first active camera whose object has the tag "MainCamera".</summary>
    public static Camera? Main => active.Find(static c => c.SceneObject.Tag == "MainCamera");

    /// <summary>All cameras at work, in the order in which they draw.</summary>
    public static IReadOnlyList<Camera> All => active;

    /// <summary>Size of the window's picture in pixels.</summary>
    public static Vector2 ScreenSize => Screen.Size;

    /// <summary>Cameras with a lower order draw first.</summary>
    public float Order
    {
        get;
        set
        {
            field = value;
            SortCameras();
        }
    }

    public int CullingMask { get; set; } = -1;

    public bool IsOrthographic { get; set; }

    /// <summary>Half the height of an orthographic picture in world units.</summary>
    public float OrthographicSize { get; set; } = 5;

    /// <summary>Height of a perspective picture in degrees.</summary>
    public float FieldOfView { get; set; } = 60;

    public float Near { get; set; } = 0.3f;

    public float Far { get; set; } = 1000;

    public CameraClear Clear { get; set; } = CameraClear.Color;

    public Color Background { get; set; } = new(0.19f, 0.3f, 0.47f, 0);

    /// <summary>What it clears to the sky with, drawn over the whole picture at the greatest depth; null for the stage's own.</summary>
    public Material? Sky { get; set; }

    /// <summary>Where the camera draws; null for the window.</summary>
    public RenderTexture? Target { get; set; }

    /// <summary>A shader that draws everything in this camera's pictures; null for each thing's own.</summary>
    [NoTemplate]
    public Replacement? Replacement { get; set; }

    /// <summary>Width by height; follows the target unless set.</summary>
    [NoTemplate]
    public float Aspect { get => aspect ?? PixelSize.X / PixelSize.Y; set => aspect = value; }

    /// <summary>Size of the picture in pixels.</summary>
    public Vector2 PixelSize => Target ? new Vector2(Target!.Width, Target.Height) : ScreenSize;

    /// <summary>From the world into the camera's space, in which it looks down -z.</summary>
    public Matrix4x4 View
    {
        get
        {
            // The camera's own scale does not count.
            var place = Matrix4x4.CreateFromQuaternion(Transform.Rotation);
            place.Translation = Transform.Position;
            Matrix4x4.Invert(place, out var view);
            return view * Matrix4x4.CreateScale(1, 1, -1);
        }
    }

    /// <summary>From the camera's space to -1..1 on all axes.</summary>
    public Matrix4x4 Projection
    {
        get
        {
            if (IsOrthographic)
            {
                var m = Matrix4x4.Identity;
                m.M11 = 1 / (OrthographicSize * Aspect);
                m.M22 = 1 / OrthographicSize;
                m.M33 = -2 / (Far - Near);
                m.M43 = -(Far + Near) / (Far - Near);
                return m;
            }
            var height = 1 / MathF.Tan(FieldOfView * MathF.PI / 360);
            return new Matrix4x4(
                height / Aspect, 0, 0, 0,
                0, height, 0, 0,
                0, 0, -(Far + Near) / (Far - Near), -1,
                0, 0, -2 * Far * Near / (Far - Near), 0);
        }
    }

    public Frustum Frustum => new(View * Projection);

    public bool Sees(int layer) => (CullingMask >> layer & 1) != 0;

    /// <summary>From the world to shares of the picture, from the lower left; z is the distance in front of the camera.</summary>
    public Vector3 WorldToViewport(Vector3 world)
    {
        var inView = Vector3.Transform(world, View);
        var clip = Vector4.Transform(new Vector4(inView, 1), Projection);
        return new Vector3(clip.X / clip.W / 2 + 0.5f, clip.Y / clip.W / 2 + 0.5f, -inView.Z);
    }

    /// <summary>From the world to pixels of the picture, from the lower left; z is the distance in front of the camera.</summary>
    public Vector3 WorldToScreen(Vector3 world) => WorldToViewport(world) * new Vector3(PixelSize, 1);

    /// <summary>The point in the world at a share of the picture and a distance (z) in front of the camera.</summary>
    public Vector3 ViewportToWorld(Vector3 viewport)
    {
        var x = viewport.X * 2 - 1;
        var y = viewport.Y * 2 - 1;
        var height = IsOrthographic ? OrthographicSize : MathF.Tan(FieldOfView * MathF.PI / 360) * viewport.Z;
        var local = new Vector3(x * height * Aspect, y * height, viewport.Z);
        return Transform.Position + Vector3.Transform(local, Transform.Rotation);
    }

    public Vector3 ScreenToWorld(Vector3 screen) => ViewportToWorld(screen / new Vector3(PixelSize, 1));

    /// <summary>The ray from the camera's near plane through a pixel, counted from the lower left.</summary>
    public Ray ScreenRay(Vector2 screen)
    {
        var near = ScreenToWorld(new Vector3(screen, Near));
        var direction = IsOrthographic ? Transform.Forward : Vector3.Normalize(near - Transform.Position);
        return new Ray(near, direction);
    }

    /// <summary>Takes over the settings of another camera, not its place or target.</summary>
    public void CopySettings(Camera other)
    {
        (CullingMask, IsOrthographic, OrthographicSize, FieldOfView) = (other.CullingMask, other.IsOrthographic, other.OrthographicSize, other.FieldOfView);
        (Near, Far, Clear, Background, Order) = (other.Near, other.Far, other.Clear, other.Background, other.Order);
        aspect = other.aspect;
    }

    /// <summary>Draws at once, whether the camera is active or not.</summary>
    public void Render() => Rendering.Draw(this);

    /// <summary>Draws at once, and this once with a <see cref="Stage.Replacement"/>; without a shader as always.</summary>
    public void Render(Shader? shader, string tag = "") => Rendering.Draw(this, shader ? new Replacement(shader!, tag) : null);

    internal void TellBeforeRender() => Tell(BeforeRender);

    internal void TellAfterRender() => Tell(AfterRender);

    internal override void Activated()
    {
        base.Activated();
        active.Add(this);
        SortCameras();
    }

    internal override void Deactivated()
    {
        active.Remove(this);
        base.Deactivated();
    }

    private static void SortCameras()
    {
        // Insertion keeps cameras of equal order as they were.
        for (var i = 1; i < active.Count; i++)
            for (var j = i; j > 0 && active[j - 1].Order > active[j].Order; j--)
                (active[j - 1], active[j]) = (active[j], active[j - 1]);
    }

    private void Tell(Action<Camera>? listeners)
    {
        try
        {
            listeners?.Invoke(this);
        }
        catch (Exception e)
        {
            Guard.Report(this, e);
        }
    }
}
