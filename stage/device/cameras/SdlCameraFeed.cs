/*
 * Opens a camera through SDL and copies its frames into a texture. Find supplies the names and ids
 * to choose from, the constructor opens a format, and Fetch looks for a new frame each time it is
 * called. While the field camera is null, permission reads as refused and Fetch returns the
 * picture it was given.
 */
using SDL;
using static SDL.SDL3;

namespace Stage;

/// <summary>One of the machine's own cameras.</summary>
internal sealed unsafe class SdlCameraFeed : ICameraFeed
{
    private SDL_Camera* camera;

    /// <summary>Opens it in the one of its formats that comes nearest to the wish.</summary>
    public SdlCameraFeed(SDL_CameraID id, int width, int height, int rate)
    {
        int count;
        var formats = SDL_GetCameraSupportedFormats(id, &count);
        SDL_CameraSpec* best = null;
        // Pixel count decides and the rate only breaks ties: for a wish of 640 by 480, 1280 by 720
        // misses by 614400 at any rate.
        for (var i = 0; i < count; i++)
            if (best is null || Miss(formats[i]).CompareTo(Miss(best)) < 0)
                best = formats[i];
        camera = SDL_OpenCamera(id, best);
        if (camera is null)
            Log.Warn($"The camera does not open: {SDL_GetError()}");
        // Freed only after opening, because best points into this list.
        SDL_free(formats);

        (int Pixels, int Rate) Miss(SDL_CameraSpec* format) =>
            (Math.Abs(format->width * format->height - width * height), Math.Abs(format->framerate_numerator / Math.Max(1, format->framerate_denominator) - rate));
    }

    public bool? IsPermitted => camera is null ? false : (int)SDL_GetCameraPermissionState(camera) switch
    {
        0 => null,
        var state => state > 0,
    };

    public static List<(string Name, SDL_CameraID Id)> Find()
    {
        var found = new List<(string, SDL_CameraID)>();
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_CAMERA) == 0 && !SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA))
            return found;

        int count;
        var ids = SDL_GetCameras(&count);
        // The number keeps two cameras of one model apart, since DeviceCamera finds them by name.
        for (var i = 0; i < count; i++)
            found.Add(($"{SDL_GetCameraName(ids[i])} ({i + 1})", ids[i]));
        SDL_free(ids);
        return found;
    }

    public Texture? Fetch(Texture? picture)
    {
        var frame = camera is null ? null : SDL_AcquireCameraFrame(camera, null);
        if (frame is null)
            return picture;

        var converted = SDL_ConvertSurface(frame, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888);
        SDL_ReleaseCameraFrame(camera, frame);
        if (converted is null)
            return picture;

        var (width, height) = (converted->w, converted->h);
        if (picture is null || picture.Width != width || picture.Height != height)
            picture = new Texture(width, height, new byte[width * height * 4], "camera");
        // SDL's rows start at the top, the texture's at the bottom: of 480, row 0 lands in 479.
        // Rows are copied singly because the pitch may exceed width * 4.
        for (var y = 0; y < height; y++)
            new Span<byte>((byte*)converted->pixels + y * converted->pitch, width * 4).CopyTo(picture.Pixels.AsSpan((height - 1 - y) * width * 4));
        picture.MarkChanged(0, height);
        SDL_DestroySurface(converted);
        return picture;
    }

    public void Dispose()
    {
        // The window's end has closed all cameras.
        if (camera is not null && SDL_WasInit(SDL_InitFlags.SDL_INIT_CAMERA) != 0)
            SDL_CloseCamera(camera);
        camera = null;
    }
}
