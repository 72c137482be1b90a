using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Stage;

/// <summary>The game's window on the desktop. There is one a process. Without a display it works all the same, unseen.</summary>
public sealed unsafe class SdlWindow : IWindow, IDisposable
{
    private const string NoGraphics = "The game needs OpenGL 3.3, which this machine's graphics driver does not offer";

    /// <summary>Heights of what a desktop shows beside a window, in the window's units on a plain screen.</summary>
    private const int Panel = 32, TitleBar = 38;

    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* context;
    private readonly GlDevice device;

    /// <summary>Pixels in one of the window's own units; above 1 on sharp screens.</summary>
    private float density = 1;

    /// <exception cref="NotSupportedException">This machine cannot show the game; the message is for the player.</exception>
    public SdlWindow(string title, int width = 432, int height = 768)
    {
        GlThread.Ask();
        if (!HasDisplay())
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen");
        // The mouse is a finger of its own here: SDL shall not make touches of it, nor a mouse of touches.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
        // The name under which the task bar knows the window.
        SDL_SetHint(SDL_HINT_APP_NAME, title);
        SDL_SetHint(SDL_HINT_APP_ID, title.ToLowerInvariant());
        Check(SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO), "The game finds no screen to open its window on");

        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        var scale = ScaleFor(height);
        window = SDL_CreateWindow(title, (int)(width * scale), (int)(height * scale), SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY);
        Check(window is not null, NoGraphics);
        context = SDL_GL_CreateContext(window);
        Check(context is not null, NoGraphics);
        // The game loop keeps the time; waiting for the screen too would make it stumble.
        SDL_GL_SetSwapInterval(0);

        device = new GlDevice(GL.GetApi(static name => SDL_GL_GetProcAddress(name)));
        MeasureSize();
        Rendering.Device = device;
    }

    public int Width { get; private set; }

    public int Height { get; private set; }

    public bool IsClosing { get; private set; }

    public string Clipboard { get => SDL_GetClipboardText() ?? ""; set => SDL_SetClipboardText(value); }

    public void Poll()
    {
        SDL_Event e;
        while (SDL_PollEvent(&e))
            Handle(e);
    }

    public void Present()
    {
        if (Rendering.IsWatched)
        {
            device.Show(Rendering.Shown(), Width, Height);
            SDL_GL_SwapWindow(window);
        }
        device.EndFrame();
    }

    public void Resize(int width, int height, bool fullScreen)
    {
        SDL_SetWindowFullscreen(window, fullScreen);
        if (!fullScreen)
            SDL_SetWindowSize(window, (int)(width / density), (int)(height / density));
        SDL_SyncWindow(window);
        MeasureSize();
    }

    /// <summary>Gives the window its picture in the task bar.</summary>
    public void SetIcon(Texture icon)
    {
        fixed (byte* pixels = icon.Pixels!.ToArray())
        {
            var surface = SDL_CreateSurfaceFrom(icon.Width, icon.Height, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, (nint)pixels, icon.Width * 4);
            SDL_FlipSurface(surface, SDL_FlipMode.SDL_FLIP_VERTICAL);
            SDL_SetWindowIcon(window, surface);
            SDL_DestroySurface(surface);
        }
    }

    public void AllowSleep(bool allowed)
    {
        if (allowed)
            SDL_EnableScreenSaver();
        else
            SDL_DisableScreenSaver();
    }

    public void TakeText(Rect? caret)
    {
        if (caret is not { } area)
        {
            SDL_StopTextInput(window);
            return;
        }
        var place = new SDL_Rect
        {
            x = (int)(area.MinX / density),
            y = (int)((Height - area.MaxY) / density),
            w = (int)(area.Width / density),
            h = (int)(area.Height / density),
        };
        SDL_SetTextInputArea(window, &place, 0);
        SDL_StartTextInput(window);
    }

    /// <summary>Stops drawing, until a thread takes over.</summary>
    internal void LetGo()
    {
        Rendering.Device = null;
        Check(SDL_GL_MakeCurrent(window, null), "the window is at work elsewhere");
    }

    /// <summary>Lets this thread draw from now on. The last one must have let go.</summary>
    internal void TakeOver()
    {
        Check(SDL_GL_MakeCurrent(window, context), "the window is at work elsewhere");
        Rendering.Device = device;
    }

    public void Dispose()
    {
        Rendering.Device = null;
        device.Dispose();
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        // The sound has an end of its own, which can keep one waiting.
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO | SDL_InitFlags.SDL_INIT_CAMERA);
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
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                Screen.TellFocus(e.Type == SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                Screen.TellMinimized(e.Type == SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                Input.Report(new WindowEvent(WindowEventKind.MouseMoved, Place(e.motion.x, e.motion.y)));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN:
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                var button = e.button.button switch { 1 => 0, 3 => 1, 2 => 2, _ => -1 };
                if (button >= 0)
                    Input.Report(new WindowEvent(e.button.down ? WindowEventKind.MouseDown : WindowEventKind.MouseUp, Place(e.button.x, e.button.y), button));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                Input.Report(new WindowEvent(WindowEventKind.Wheel, new Vector2(e.wheel.x, e.wheel.y)));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                ReportFinger(e.tfinger, WindowEventKind.FingerDown);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                ReportFinger(e.tfinger, WindowEventKind.FingerMoved);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP:
                ReportFinger(e.tfinger, WindowEventKind.FingerUp);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                ReportFinger(e.tfinger, WindowEventKind.FingerCanceled);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
            case SDL_EventType.SDL_EVENT_KEY_UP:
                ReportKey(e.key);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                Input.Report(new WindowEvent(WindowEventKind.Text, Text: Marshal.PtrToStringUTF8((nint)e.text.text) ?? ""));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                Input.Report(new WindowEvent(WindowEventKind.Composition, Text: Marshal.PtrToStringUTF8((nint)e.edit.text) ?? ""));
                break;
        }
    }

    private void ReportFinger(in SDL_TouchFingerEvent finger, WindowEventKind kind) =>
        Input.Report(new WindowEvent(kind, new Vector2(finger.x * Width, (1 - finger.y) * Height), (long)(ulong)finger.fingerID));

    private static void ReportKey(in SDL_KeyboardEvent key)
    {
        var mod = key.mod;
        Input.Report(new WindowEvent(
            key.down ? WindowEventKind.KeyDown : WindowEventKind.KeyUp, Key: SdlKeys.Translate(key.key),
            Shift: (mod & SDL_Keymod.SDL_KMOD_SHIFT) != 0, Control: (mod & SDL_Keymod.SDL_KMOD_CTRL) != 0,
            Alt: (mod & SDL_Keymod.SDL_KMOD_ALT) != 0, IsRepeat: key.repeat));
    }

    /// <summary>From the window's units, counted from the upper left, to pixels from the lower left.</summary>
    private Vector2 Place(float x, float y) => new(x * density, Height - y * density);

    private void MeasureSize()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        (Width, Height) = (width, height);
        density = SDL_GetWindowPixelDensity(window);
        Screen.TellSize(width, height);
    }

    /// <summary>By how much a window must differ from the size asked for: larger on a sharp screen whose units are its pixels, smaller where it would not fit.</summary>
    private static float ScaleFor(int height)
    {
        // Where nobody looks there is neither a desktop nor a real screen.
        if (SDL_GetCurrentVideoDriver() == "offscreen")
            return 1;
        var display = SDL_GetPrimaryDisplay();
        var sharpness = MathF.Max(1, SDL_GetDisplayContentScale(display));
        SDL_Rect screen, usable;
        if (!SDL_GetDisplayBounds(display, &screen) || !SDL_GetDisplayUsableBounds(display, &usable))
            return 1;
        // Not every desktop takes its panel off the usable part.
        var room = MathF.Min(usable.h, screen.h - Panel * sharpness) - TitleBar * sharpness;
        return MathF.Min(sharpness, room / height);
    }

    private static bool HasDisplay()
    {
        ReadOnlySpan<string> signs = ["DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEO_DRIVER", "SDL_VIDEODRIVER"];
        foreach (var sign in signs)
            if (!string.IsNullOrEmpty(Environment.GetEnvironmentVariable(sign)))
                return true;
        return !OperatingSystem.IsLinux();
    }

    private static void Check(bool worked, string problem)
    {
        if (!worked)
            throw new NotSupportedException($"{problem} ({SDL_GetError()}).");
    }
}
