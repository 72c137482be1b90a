namespace Stage;

/// <summary>The picture of one of the machine's cameras. A machine without any has two test pictures in their place.</summary>
/// <remarks>Size and rate are wishes. The camera is open from <see cref="Play"/> to <see cref="Stop"/>.</remarks>
public sealed class DeviceCamera(string name, int width, int height, int rate)
{
    private const string Back = "Test picture", Front = "Mirrored test picture";

    private ICameraFeed? feed;
    private Texture? picture;

    public static IReadOnlyList<string> Names => Machines is [_, ..] found ? [.. found.Select(static camera => camera.Name)] : [Back, Front];

    public bool IsPlaying { get; private set; }

    /// <summary>The latest picture; none before the first has come.</summary>
    public Texture? Picture
    {
        get
        {
            if (IsPlaying && feed?.Fetch(picture) is { } latest && latest != picture)
            {
                StageObject.Destroy(picture);
                picture = latest;
            }
            return picture;
        }
    }

    /// <summary>A game on a virtual clock is being tested, and must see the same on any machine.</summary>
    private static List<(string Name, SDL.SDL_CameraID Id)> Machines => Time.Clock is SystemClock ? SdlCameraFeed.Find() : [];

    public static CameraPermission AskPermission() => new(Open(Names[0], 640, 480, 30));

    public void Play()
    {
        feed ??= Open(name, width, height, rate);
        IsPlaying = true;
    }

    /// <summary>Keeps the picture as it is.</summary>
    public void Pause() => IsPlaying = false;

    public void Stop()
    {
        feed?.Dispose();
        StageObject.Destroy(picture);
        (feed, picture, IsPlaying) = (null, null, false);
    }

    /// <summary>None for a camera that has been unplugged.</summary>
    private static ICameraFeed? Open(string name, int width, int height, int rate)
    {
        if (name is Back or Front)
            return new TestPicture(name == Front, rate);

        return Machines.Find(camera => camera.Name == name) is (not null, var id) ? new SdlCameraFeed(id, width, height, rate) : null;
    }
}
