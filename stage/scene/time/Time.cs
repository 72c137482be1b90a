namespace Stage;

/// <summary>The clocks of the game, all in seconds. They differ on purpose: pick the one that the purpose asks for.</summary>
public static class Time
{
    private static double lastReal;

    /// <summary>What the clocks are driven by; tests put a virtual one here.</summary>
    public static IClock Clock { get; set; } = new SystemClock();

    /// <summary>The machine's date, ticks and up-time; recorded sessions put their own here.</summary>
    public static MachineCalendar Calendar { get; internal set; } = new();

    /// <summary>Length of the frame in game time: scaled, and at most <see cref="MaxDelta"/>.</summary>
    public static float Delta { get; private set; }

    /// <summary>Length of the frame in real time.</summary>
    public static float UnscaledDelta { get; private set; }

    /// <summary>Length of a frame that comes in time.</summary>
    /// <remarks>What begins in a frame counts no more of it. Otherwise it would end at once after a long one.</remarks>
    public static float UsualDelta => 1f / Math.Max(1, TargetFrameRate);

    /// <summary><see cref="Delta"/> evened out over some frames.</summary>
    public static float SmoothDelta { get; private set; }

    /// <summary>Game time since the start, as of this frame.</summary>
    public static double Now { get; private set; }

    /// <summary>Real time since the start, as of this frame.</summary>
    public static double UnscaledNow { get; private set; }

    /// <summary>Real time since the start, as of this very moment.</summary>
    public static double RealNow => Clock.Seconds;

    /// <summary>Real time in which the player could see and do something, as of this frame: one that hangs counts a tenth of a second.</summary>
    public static double AwakeNow { get; private set; }

    /// <summary>Game time when the last scene replaced all others.</summary>
    public static double SceneStart { get; internal set; }

    public static double SinceSceneLoad => Now - SceneStart;

    /// <summary>How fast game time runs; 0 holds it.</summary>
    public static float Scale { get; set; } = 1;

    public static float FixedDelta { get; set; } = 0.02f;

    public static float MaxDelta { get; set; } = 1 / 3f;

    public static int FrameCount { get; private set; }

    /// <summary>Frames a second that the game aims at.</summary>
    public static int TargetFrameRate { get; set; } = 30;

    /// <summary>Fixed steps that this frame has to run.</summary>
    internal static int FixedSteps { get; private set; }

    private static double fixedNow;

    internal static void Advance()
    {
        var real = Clock.Seconds;
        UnscaledDelta = (float)(real - lastReal);
        lastReal = real;
        UnscaledNow = real;
        AwakeNow += Math.Min(UnscaledDelta, 0.1);
        Delta = Math.Min(UnscaledDelta, MaxDelta) * Scale;
        SmoothDelta = FrameCount == 0 ? Delta : SmoothDelta + (Delta - SmoothDelta) * 0.2f;
        Now += Delta;
        FixedSteps = (int)((Now - fixedNow) / FixedDelta);
        fixedNow += FixedSteps * (double)FixedDelta;
        FrameCount++;
    }

    /// <summary>All clocks back to the beginning.</summary>
    internal static void Reset(IClock? clock = null)
    {
        Clock = clock ?? new SystemClock();
        lastReal = Clock.Seconds;
        Delta = UnscaledDelta = SmoothDelta = 0;
        Now = AwakeNow = fixedNow = SceneStart = 0;
        UnscaledNow = lastReal;
        Scale = 1;
        FixedDelta = 0.02f;
        TargetFrameRate = 30;
        FrameCount = FixedSteps = 0;
    }
}
