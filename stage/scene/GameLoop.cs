namespace Stage;

/// <summary>Runs the game frame by frame.</summary>
public sealed class GameLoop
{
    private double nextFrame;

    public GameLoop(IWindow window)
    {
        Window = window;
        Screen.Reset(window);
    }

    public IWindow Window { get; }

    public bool IsRunning { get; private set; } = true;

    /// <summary>Runs frames until the window is closed or the game quits.</summary>
    public void Run()
    {
        while (IsRunning)
            Frame();
        End();
    }

    /// <summary>Destroys everything: that is how the game's objects learn that it is over.</summary>
    public static void End()
    {
        Scenes.Reset();
        Graveyard.Bury();
    }

    public void Quit() => IsRunning = false;

    /// <summary>Runs one frame of the game.</summary>
    public void Frame()
    {
        FrameStats.BeginFrame();
        Time.Advance();
        PassingMeshes.Clear();
        Window.Poll();
        Input.Update();
        Pointers.Update();
        Tasks.Deliver();
        Behaviours.Start();

        for (var step = 0; step < Time.FixedSteps; step++)
        {
            Behaviours.FixedUpdate();
            Physics.Step(Time.FixedDelta);
        }
        Behaviours.Update();
        DelayedCalls.Update();
        Routines.Update();
        // Animation comes before the late updates: head look and hanging bones turn what the clip has posed.
        Animations.Apply();
        Behaviours.LateUpdate();

        Particles.Step();
        Layout.Update();
        Rendering.Draw();

        Routines.EndOfFrame();
        Graveyard.Bury();
        Audio.Update();
        IsRunning &= !Window.IsClosing;
        FrameStats.EndFrame();

        // The rest is waiting: for the picture to be finished, and for the next frame's time.
        Window.Present();
        WaitForNextFrame();
    }

    private void WaitForNextFrame()
    {
        // Counted from the last planned frame, so that small delays do not add up; after a long one it starts anew.
        nextFrame = Math.Max(nextFrame + 1.0 / Math.Max(1, Time.TargetFrameRate), Time.Clock.Seconds - 0.1);
        Rendering.TellPace(isLate: Time.Clock.Seconds > nextFrame);
        Time.Clock.WaitUntil(nextFrame);
    }
}
