using System.Numerics;

namespace Stage;

/// <summary>A film over everything else, on black and without sound. It follows the real time, swallows all touches and ends by itself.</summary>
/// <remarks>The game goes on beneath it. A file that cannot be shown is named in the log, and the film is over.</remarks>
public sealed class Film : Behaviour, IWaitable
{
    private const float CameraOrder = 2000;
    private const int LongestSide = 4096;

    private string name = "";
    private FilmFile file = null!;
    private RawImage screen = null!;
    private Texture? picture;
    private double began;
    private int shown = -1;

    public bool IsDone => IsDestroyed;

    /// <summary>Begins an MP4 file whose frames are JPEG pictures.</summary>
    public static Film Play(string path)
    {
        var holder = new SceneObject("Film");
        holder.KeepAcrossScenes();
        var film = holder.Add<Film>();
        film.name = Path.GetFileName(path);
        try
        {
            film.Begin(FilmFile.Read(File.ReadAllBytes(path)));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            film.Fail(e is FileNotFoundException or DirectoryNotFoundException ? "the file is missing" : e.Message);
        }
        return film;
    }

    protected internal override void OnUpdate() => Show(file.FrameAt(Time.RealNow - began));

    protected internal override void OnDestroy() => Destroy(picture);

    private void Begin(FilmFile read)
    {
        (file, began) = (read, Time.RealNow);
        var camera = new SceneObject("Camera", SceneObject).Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize, camera.Order) = (true, Screen.Size.Y / 2, CameraOrder);
        (camera.Background, camera.CullingMask) = (Color.Black, 1 << LayerDef.Gui);

        var canvas = new SceneObject("Canvas", SceneObject, rect: true) { Layer = LayerDef.Gui };
        canvas.Add<Canvas>().Camera = camera;
        canvas.Add<Raycaster>();
        // Touches end here, beside the picture too.
        canvas.Add<RawImage>().Color = Color.Black;
        screen = new SceneObject("Picture", canvas, rect: true) { Layer = LayerDef.Gui }.Add<RawImage>();
        Show(0);
    }

    private void Show(int frame)
    {
        if (frame == file.FrameCount)
        {
            Destroy(SceneObject);
            return;
        }

        if (frame != shown)
        {
            if (Pictures.TryDecode(file.Frame(frame), name, out var reason, LongestSide, reused: picture) is not { } decoded)
            {
                Fail($"frame {frame}: {reason}");
                return;
            }
            (shown, picture, screen.Source) = (frame, decoded, decoded);
        }

        var size = new Vector2(picture!.Width, picture.Height);
        screen.SceneObject.Rect!.SizeDelta = size * Math.Min(Screen.Size.X / size.X, Screen.Size.Y / size.Y);
    }

    private void Fail(string reason)
    {
        Log.Error($"The film {name} cannot be shown: {reason}");
        Destroy(SceneObject);
    }
}
