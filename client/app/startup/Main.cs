using System.Numerics;
using BrixEngine;
using BrixGame.Events;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>The entry object, on the first scene's root: it brings the game up, and then runs every frame of it.</summary>
[ForScripts]
[FrameOrder(-100)]
public sealed partial class Main : Behaviour
{
    /// <summary>Frames a second below which the scripts may take the game for slow.</summary>
    public const int LowFPSThreshold = 20;

    private const int ActiveFrameRate = 30;
    private const int IdleFrameRate = 15;
    private const double IdleSeconds = 60;

    private ModuleMgr? _modMgr;
    private bool isTicking;
    private double lastActiveTime;
    private int mFrameCount;
    private DateTime mLastFrameTime = Time.Calendar.GetUtcNow().UtcDateTime;

    public static Main? Inst { get; private set; }

    /// <summary>While the player is on his way in, pauses are reported: they explain those who never arrive.</summary>
    [ForScripts]
    public static bool IsInLoginProcess { get; set; } = true;

    /// <summary>The player has asked for another role.</summary>
    public static bool isSelectRole { get; set; }

    /// <summary>Ends the game in this frame; set by whoever runs it.</summary>
    internal static Action? QuitHandler { get; set; }

    [NativeOnly]
    public ScriptDomain? AppDomain { get; private set; }

    /// <summary>Frames of the last whole second.</summary>
    [NativeOnly]
    public int LastFPS { get; private set; }

    /// <summary>For the scripts.</summary>
    public Func<bool>? OnLowFPSAlert { get; set; }

    public static void QuitGame() => QuitHandler?.Invoke();

    /// <summary>The size of the picture on a device: large screens are drawn smaller, to spare those with little memory more.</summary>
    internal static (int Width, int Height) CapResolution(int width, int height, int memory)
    {
        var (longCap, shortCap) = memory >= 2051 ? (1920f, 1080f) : (1280f, 800f);
        var longShare = longCap / Math.Max(width, height);
        var shortShare = shortCap / Math.Min(width, height);
        if (longShare >= 1 || shortShare >= 1)
            return (width, height);

        var share = Math.Min(longShare, shortShare);
        return ((int)(width * share), (int)(height * share));
    }

    protected override void OnCreate()
    {
        SetScreen();
        SetOtherThing();
    }

    protected override void OnUpdate()
    {
        if (!isTicking)
            return;

        if (Input.WasReleased(Key.Escape))
            AndroidAgent.exitGame();
        // At a desk, the wheel and the keys do what fingers do on a phone.
        if (Input.IsAnyDown || Input.Wheel != Vector2.Zero || Input.Typed.Count > 0)
            lastActiveTime = Time.UnscaledNow;

        NextFrameQueue.Run();
        _modMgr?.Update();
        CountFrame();
        FollowIdleness();
    }

    protected override void OnLateUpdate()
    {
        if (isTicking)
            _modMgr?.LateUpdate();
    }

    protected override void OnDestroy()
    {
        Screen.MinimizedChanged -= OnPause;
        Screen.FocusChanged -= OnFocus;
        _modMgr?.Dispose();
        AppDomain?.Dispose();
        AppDomain = null;
    }

    private static void SetScreen()
    {
        Screen.AllowSleep(false);
        if (!OperatingSystem.IsAndroid() && !OperatingSystem.IsIOS())
            return;

        var (width, height) = CapResolution((int)Screen.Size.X, (int)Screen.Size.Y, Device.MemorySize);
        Screen.Resize(width, height, fullScreen: true);
    }

    private static void SetOtherThing() => SetUpUtils.PreLoadHeroTemplate = Device.MemorySize > 1500;

    private void CountFrame()
    {
        mFrameCount++;
        var now = Time.Calendar.GetUtcNow().UtcDateTime;
        var elapsed = (now - mLastFrameTime).TotalSeconds;
        if (elapsed < 1)
            return;

        LastFPS = (int)(mFrameCount / elapsed);
        mFrameCount = 0;
        mLastFrameTime = now;
    }

    private void FollowIdleness()
    {
        var isIdle = Time.UnscaledNow - lastActiveTime > IdleSeconds;
        var rate = isIdle ? IdleFrameRate : ActiveFrameRate;
        if (Time.TargetFrameRate == rate)
            return;

        PlatformSDK.Instance.SetSystemBrightness(isIdle);
        Time.TargetFrameRate = rate;
    }

    private static void OnPause(bool isPaused)
    {
        if (isPaused)
        {
            PlatformSDK.Instance.OnBackGround();
            LocalNotifyMod.StartNotify();
        }
        else
        {
            PlatformSDK.Instance.OnForeGround();
            LocalNotifyMod.ClearNotify();
        }
        Events.Net.SetPing.SafeInvoke(!isPaused);
        ReportPause(isPaused);
    }

    private static void OnFocus(bool hasFocus)
    {
        if (hasFocus)
            Common.OnApplicationResume.SafeInvoke();
        else
            Common.OnApplicationFocusLost.SafeInvoke();
        ReportPause(hasFocus);
    }

    private static void ReportPause(bool flag)
    {
        if (IsInLoginProcess)
            PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.CUSTOM_EVENT, "APP_PAUSE", flag.ToString());
    }
}
