using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Stage;

/// <summary>The game's window on the desktop. There is one a process. Without a display it works all the same, unseen.</summary>
public sealed unsafe class SdlWindow : IWindow, IDisposable
{
    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* context;
    private readonly GlDevice device;

    public SdlWindow(string title, int width = 432, int height = 768)
    {
        GlThread.Ask();
        if (!HasDisplay())
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen");
        // The mouse is a finger of its own here: SDL shall not make touches of it, nor a mouse of touches.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
        Check(SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO), "no window system");

        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        window = SDL_CreateWindow(title, width, height, SDL_WindowFlags.SDL_WINDOW_OPENGL);
        Check(window is not null, "no window");
        context = SDL_GL_CreateContext(window);
        Check(context is not null, "no OpenGL 3.3");
        // The game loop keeps the time; waiting for the screen too would make it stumble.
        SDL_GL_SetSwapInterval(0);

        device = new GlDevice(GL.GetApi(static name => SDL_GL_GetProcAddress(name)));
        MeasureSize();
        Rendering.Device = device;
    }

    public int Width { get; private set; }

    public int Height { get; private set; }

    public bool IsClosing { get; private set; }

    public void Poll()
    {
        SDL_Event e;
        while (SDL_PollEvent(&e))
            Handle(e);
    }

    public void Present()
    {
        device.ShowScreen(Width, Height);
        SDL_GL_SwapWindow(window);
    }

    public void Dispose()
    {
        Rendering.Device = null;
        device.Dispose();
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        SDL_Quit();
    }

    private void Handle(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
            case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                IsClosing = true;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                MeasureSize();
                break;
        }
    }

    private void MeasureSize()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        (Width, Height) = (width, height);
        Camera.ScreenSize = new(width, height);
    }

    private static bool HasDisplay() =>
        Environment.GetEnvironmentVariable("SDL_VIDEODRIVER") is not null
        || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY"))
        || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("WAYLAND_DISPLAY"))
        || !OperatingSystem.IsLinux();

    private static void Check(bool worked, string problem)
    {
        if (!worked)
            throw new InvalidOperationException($"{problem}: {SDL_GetError()}");
    }
}
