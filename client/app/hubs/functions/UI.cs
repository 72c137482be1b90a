using System.Numerics;
using Utils;

namespace BrixGame.Functions;

/// <summary>Screens, and the small widgets that follow world objects.</summary>
[ForScripts]
public static class UI
{
    /// <summary>A widget of the given type for use above a world object, or none while the head widgets are hidden.</summary>
    public static SafeFunc<Type, GameUIComponent?> GetHeadUI;

    /// <summary>Argument: actor id.</summary>
    [NativeOnly] public static SafeAction<long> FreeHeadUI;

    /// <summary>Arguments: actor id, widget.</summary>
    public static SafeAction<long, GameUIComponent> FreeHeadUIComponent;

    public static SafeAction<HeadUIConfig> ManageHeadUI;

    /// <summary>Arguments: actor id, world position, widget type, widget.</summary>
    public static SafeAction<long, Vector3, Type, GameUIComponent> ManageHeadUIWorldPosi;

    [NativeOnly] public static SafeAction ReleaseAllHeadUI;

    /// <summary>Arguments: actor id, widget.</summary>
    public static SafeAction<long, GameUIComponent> HideHeadUI;

    /// <summary>Arguments: actor id, widget.</summary>
    public static SafeAction<long, GameUIComponent> ShowHeadUI;

    /// <summary>The open screen of that template name.</summary>
    [NativeOnly] public static SafeFunc<string, Frame?> GetFrame;

    /// <summary>Arguments: template name, return value, destroy, clear opener. Callers use <see cref="HideUI"/>.</summary>
    public static SafeAction<string, object?, bool, bool> HideUIDelegate;

    /// <summary>Opens a screen, if screens may be opened at all; otherwise the callback is never called.</summary>
    public static void ShowUI(string name, object? param = null, bool withbg = false, object? openByParam = null, Action<UILogicBase?>? callback = null)
    {
        if (FrameMgr.CanLoadUI)
            FrameMgr.Instance.ShowFrame(name, param, withbg, openByParam, callback);
    }

    public static void HideUI(string name, object? returnVal = null, bool needDestroy = false, bool clearOpenBy = false) =>
        HideUIDelegate.SafeInvoke(name, returnVal, needDestroy, clearOpenBy);
}
