using BrixEngine;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>
/// Opens and closes the screens by the names of their templates. Of the screens with one sorting order, one is shown
/// at a time; a closed one is kept for a while, and brings back the screen from which it was opened.
/// </summary>
public class FrameMgr : BrixModule
{
    public const string BLACK_BACKGROUND = "UI-Backblack";

    /// <summary>Seconds for which a closed screen is kept.</summary>
    private const float KeepTime = 5;

    /// <summary>Memory is collected after that many screens were destroyed, but not more often than once a minute.</summary>
    private const int DestroyedPerCollection = 11;

    private static readonly TimeSpan collectionPause = TimeSpan.FromMinutes(1);

    // By screen name. All screens that exist, whether they are loading, shown or hidden.
    private readonly Dictionary<string, Frame> mFrames = [];

    // The screens that are meant to be seen, in the order in which they came; some of them may still be loading.
    private readonly List<string> _visibleFrames = [];

    // The screens that wanted the backdrop when they were last opened: one that comes back after it was destroyed wants it again.
    private readonly HashSet<string> darkened = [];

    private readonly List<UILogicBase> _updateFrames = [];

    private SceneObject? _3dRootObject;
    private Camera? uicamera;
    private int saveCameraCullLayer;
    private DateTime lastFreeResTime = Time.Calendar.GetUtcNow().UtcDateTime;
    private int RelaseResCount;

    static FrameMgr() => UILogicFact.Initialize();

    [ForScripts]
    public static FrameMgr Instance { get; internal set; } = new();

    /// <summary>While false, <see cref="Functions.UI.ShowUI"/> opens nothing.</summary>
    [ForScripts]
    public static bool CanLoadUI { get; set; } = true;

    /// <summary>For developers: whether every screen tells its name as it opens.</summary>
    public bool bShowFrameName { get; set; }

    /// <summary>Called once, with the logic of the next screen that is shown.</summary>
    public Action<UILogicBase?>? LoadCallBack { get; set; }

    [ForScripts]
    public Camera? UICamera => uicamera;

    /// <summary>The screen to bring back when the one of the key is closed.</summary>
    public Dictionary<string, string?> FrameOpenByParam { get; } = [];

    /// <summary>The screens to bring back when the one of the key is closed: names and parameters by turns.</summary>
    public Dictionary<string, List<object?>?> FrameOpenByParams { get; } = [];

    /// <summary>Switches the whole UI on or off.</summary>
    public bool ShowUI
    {
        set => _3dRootObject?.SetActive(value);
    }

    /// <summary>Binds what others call the screens by, and what the widgets get their pictures from.</summary>
    public override void Start()
    {
        Functions.UI.HideUIDelegate += HideFrame;
        Functions.UI.GetFrame += GetFrame;
        _3dRootObject?.KeepAcrossScenes();
        BrixGUITools.GetAssetAction = BrixRootCore.ResMgr.GetAsset;
        BrixGUITools.ReleaseAssetAction = BrixRootCore.ResMgr.ReleaseAsset;
    }

    public override void Dispose() => Functions.UI.HideUIDelegate -= HideFrame;

    public override void Update()
    {
        for (var i = 0; i < _updateFrames.Count; i++)
        {
            var logic = _updateFrames[i];
            if (logic.NeedUpdateByFrame && logic.Frame is { Visible: true })
                UILogicBase.Tell(logic, null, static (logic, _) => logic.Update());
        }
    }

    /// <summary>Opens a screen, and answers its logic; none while its template is loading.</summary>
    /// <param name="param">Reaches the logic's <see cref="UILogicBase.OnShow"/>.</param>
    /// <param name="withBack">Whether the dark backdrop lies behind the screen.</param>
    /// <param name="openByParam">What comes back when the player closes the screen: a screen's name, or a list of names and parameters by turns.</param>
    /// <exception cref="ArgumentException">The opener is something else.</exception>
    public UILogicBase? ShowFrame(string name, object? param = null, bool withBack = false, object? openByParam = null, Action<UILogicBase?>? loadCallBack = null)
    {
        var (opener, openers) = openByParam switch
        {
            null => (null, null),
            string screen => (screen, null),
            List<object?> screens => (null, screens),
            object?[] screens => ((string?)null, new List<object?>(screens)),
            _ => throw new ArgumentException($"{name} cannot be opened by a {openByParam.GetType().Name}", nameof(openByParam)),
        };

        var frame = GetOrAddFrame(name);
        if (frame.IsShieldShow)
        {
            removeDestoryAction(frame);
            return null;
        }

        (frame.OpenByFrame, frame.OpenByParams, frame.HasBlackBg) = (opener, openers, withBack);
        if (withBack)
            darkened.Add(name);
        else
            darkened.Remove(name);

        showFrameImp(frame, param, loadCallBack);
        setBlackBg();
        return frame.LogicHandler;
    }

    /// <summary>Closes a screen for the player, and brings back the one from which it was opened.</summary>
    /// <param name="returnValue">What the screen that comes back gets as its parameter.</param>
    /// <param name="destroy">Whether the screen is not kept.</param>
    /// <param name="clearOpenBy">Whether nothing comes back.</param>
    public void HideFrame(string name, object? returnValue = null, bool destroy = false, bool clearOpenBy = false)
    {
        if (GetFrame(name) is not { IsClosing: false } frame)
            return;

        frame.HideReturnValue = returnValue;
        var wasShown = frame.IsOnDisplay;
        hideFrameImp(frame, destroy, byUser: true);
        if (frame.HasBlackBg)
            setBlackBg();

        if (!wasShown)
            return;

        if (clearOpenBy)
            (frame.OpenByFrame, frame.OpenByParams) = (null, null);

        if (!frame.IsOnDisplay)
            setOnClose(frame);
    }

    public void ScriptHideFrame(string name) => HideFrame(name);

    [ForScripts]
    public Frame? GetFrame(string name) => mFrames.GetValueOrDefault(name);

    /// <summary>Whether the screen is shown, or will be as soon as it is loaded.</summary>
    [ForScripts]
    public bool IsVisible(string name) => _visibleFrames.Contains(name);

    public bool CheckFramesIsShow(string name) => IsVisible(name);

    /// <summary>Hides all screens; none comes back.</summary>
    public void HideAllFrames(bool destroy) => HideAllFramesEx([], destroy);

    [ForScripts]
    public void HideAllFramesEx(List<string> exclude, bool destroy) => HideAll(frame => !exclude.Contains(frame.ResName), destroy);

    /// <summary>Destroys the hidden screens: soon, or at the time at which they would go anyway.</summary>
    [ForScripts]
    public void DestoryAllHideFrames(bool destroy) => HideAll(static frame => !frame.IsOnDisplay && !frame.RealShow, destroy);

    /// <summary>Frees what nobody uses, in a second.</summary>
    public void DelayGC() => TimerMod.SetTimeout(CollectAll, 1);

    /// <summary>Takes the object below which all screens hang, with the camera that shows them.</summary>
    public void ResetUIRootForScreen(SceneObject root)
    {
        _3dRootObject = root;
        uicamera = root.GetInChildren<Camera>(includeInactive: true);
        BrixGUITools.UICamera = uicamera;
    }

    public SceneObject? GetRoot() => _3dRootObject;

    /// <summary>Draws nothing of the UI until <see cref="RestoreCameraCull"/>.</summary>
    public void SetCameraCull()
    {
        if (!uicamera || uicamera!.CullingMask == 0)
            return;

        saveCameraCullLayer = uicamera.CullingMask;
        uicamera.CullingMask = 0;
    }

    public void RestoreCameraCull()
    {
        if (uicamera && saveCameraCullLayer != 0)
            uicamera!.CullingMask = saveCameraCullLayer;
    }

    private static void CollectAll()
    {
        BrixRootCore.ResMgr.RemoveAllAsset();
        GC.Collect();
    }

    private Frame GetOrAddFrame(string name)
    {
        if (!mFrames.TryGetValue(name, out var frame))
        {
            mFrames[name] = frame = new Frame
            {
                ResName = name,
                HasBlackBg = darkened.Contains(name),
                OnLoadFailed = OnFrameFailed,
            };
        }

        return frame;
    }

    private void showFrameImp(Frame frame, object? param, Action<UILogicBase?>? loadCallBack)
    {
        removeDestoryAction(frame);
        if (frame.IsShieldShow)
            return;

        if (!IsVisible(frame.ResName))
            _visibleFrames.Add(frame.ResName);

        if (frame.IsResOK)
        {
            frame.RealShow = true;
            Display(frame, param, loadCallBack);
            return;
        }

        // While it loads the first request stands, unless the screen has been closed since.
        if (!frame.RealShow)
        {
            frame.RealShow = true;
            frame.OnLoaded = () => OnFrameLoaded(frame, param, loadCallBack);
        }

        frame.Load();
    }

    private void OnFrameLoaded(Frame frame, object? param, Action<UILogicBase?>? loadCallBack)
    {
        frame.setParentDoNothing(_3dRootObject!);
        UILogicFact.MakeUILogic(frame);
        if (frame.LogicHandler is { NeedUpdateByFrame: true } logic)
            _updateFrames.Add(logic);

        if (frame.IsShieldShow)
        {
            frame.RealShow = false;
            _visibleFrames.Remove(frame.ResName);
        }

        Display(frame, param, loadCallBack);
    }

    private void OnFrameFailed(Frame frame)
    {
        RemoveCache(frame);
        if (frame.HasBlackBg)
            setBlackBg();
    }

    private void Display(Frame frame, object? param, Action<UILogicBase?>? loadCallBack)
    {
        if (frame.RealShow)
            setFramesByDepth(frame);

        // It was closed while it loaded, or by the screen that had to go for it.
        if (!frame.RealShow)
        {
            if (!frame.IsOnDisplay)
                frame.Visible = false;

            return;
        }

        frame.Show(param);
        if (bShowFrameName)
            Events.UITips.ShowTextTipsinCenter.SafeInvoke(frame.ResName);

        var next = LoadCallBack;
        LoadCallBack = null;
        next?.Invoke(frame.LogicHandler);
        loadCallBack?.Invoke(frame.LogicHandler);
    }

    /// <summary>Hides the other screen of the same sorting order.</summary>
    private void setFramesByDepth(Frame current)
    {
        if (current.UIPanel is not { } panel)
            return;

        foreach (var name in _visibleFrames)
        {
            var other = mFrames[name];
            if (other == current || other.UIPanel is not { } otherPanel || otherPanel.SortingOrder != panel.SortingOrder)
                continue;

            hideFrameImp(other, destroy: false, byUser: false);
            if (other.HasBlackBg)
                setBlackBg();

            return;
        }
    }

    /// <summary>Hides a screen, if it is shown, and plans its end. Refreshing the backdrop is up to the caller.</summary>
    private void hideFrameImp(Frame frame, bool destroy, bool byUser)
    {
        frame.RealShow = false;
        _visibleFrames.Remove(frame.ResName);
        if (!byUser)
            frame.OnClosed -= setOnClose;

        if (frame.IsOnDisplay && frame.Hide() > 0 && byUser)
            frame.OnClosed += setOnClose;

        if (!destroy && frame.LogicHandler is not { AutoDestroy: true })
            return;

        removeDestoryAction(frame);
        frame.waitForDestory = () => destoryFrame(frame);
        if (destroy)
            Events.Common.NextFrameExecute += frame.waitForDestory;
        else
            TimerMod.SetTimeout(frame.waitForDestory, KeepTime);
    }

    private void HideAll(Func<Frame, bool> isMeant, bool destroy)
    {
        // Screens come and go while others are told that they are hidden.
        foreach (var frame in mFrames.Values.Where(isMeant).ToArray())
            hideFrameImp(frame, destroy, byUser: false);

        setBlackBg();
    }

    /// <summary>Brings back the screen, or the screens, from which the closed one was opened.</summary>
    private void setOnClose(Frame closed)
    {
        if (closed.OpenByFrame is { } opener)
        {
            showFrameImp(GetOrAddFrame(opener), closed.HideReturnValue, null);
            setBlackBg();
        }
        else if (closed.OpenByParams is { } openers)
        {
            for (var i = 0; i < openers.Count - 1; i += 2)
                showFrameImp(GetOrAddFrame((string)openers[i]!), openers[i + 1], null);

            setBlackBg();
        }
    }

    /// <summary>Shows the backdrop while a screen wants it.</summary>
    private void setBlackBg()
    {
        foreach (var name in _visibleFrames)
        {
            if (!mFrames[name].HasBlackBg)
                continue;

            if (!IsVisible(BLACK_BACKGROUND))
                showFrameImp(GetOrAddFrame(BLACK_BACKGROUND), null, null);

            return;
        }

        if (IsVisible(BLACK_BACKGROUND))
            hideFrameImp(mFrames[BLACK_BACKGROUND], destroy: false, byUser: false);
    }

    private void removeDestoryAction(Frame frame)
    {
        if (frame.waitForDestory is not { } action)
            return;

        frame.waitForDestory = null;
        TimerMod.RemoveTimeaction(action);
        Events.Common.NextFrameExecute -= action;
    }

    private void destoryFrame(Frame frame)
    {
        // It was wanted again in the meantime, or is gone already.
        if (frame.RealShow || GetFrame(frame.ResName) != frame)
            return;

        if (frame.IsClosing)
        {
            frame.OnClosed += destoryFrame;
            return;
        }

        RemoveCache(frame);
        Frame.Destroy(frame);
        CollectNowAndThen();
    }

    private void RemoveCache(Frame frame)
    {
        removeDestoryAction(frame);
        _visibleFrames.Remove(frame.ResName);
        mFrames.Remove(frame.ResName);
        if (frame.LogicHandler is { } logic)
            _updateFrames.Remove(logic);
    }

    private void CollectNowAndThen()
    {
        if (++RelaseResCount < DestroyedPerCollection || Time.Calendar.GetUtcNow().UtcDateTime - lastFreeResTime <= collectionPause)
            return;

        (RelaseResCount, lastFreeResTime) = (0, Time.Calendar.GetUtcNow().UtcDateTime);
        GC.Collect();
    }
}
