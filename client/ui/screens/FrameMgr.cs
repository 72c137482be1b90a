namespace BrixGame;

/// <summary>Opens and closes the screens.</summary>
public class FrameMgr
{
    public static FrameMgr Instance { get; } = new();

    /// <summary>While false, <see cref="Functions.UI.ShowUI"/> opens nothing.</summary>
    public static bool CanLoadUI { get; set; } = true;

    public UILogicBase? ShowFrame(string name, object? param, bool withBack, object? openByParam, Action<UILogicBase>? loadCallBack) => null;
}
