using BrixGame.ScriptHost;
using Stage;

namespace BrixGame;

/// <summary>
/// What scripts get when they call the widget factories: those cannot make a widget of a script class by themselves. And
/// what they get when they call the log: nothing.
/// </summary>
public static class HostRedirections
{
    private static readonly Type[] noParam = [];

    /// <summary>For <see cref="GameUIComponent.Make{T}(string)"/>.</summary>
    public static object? Make(ref CallFrame frame)
    {
        var id = frame.PopObject() as string;
        var parent = frame.PopTarget() as GameUIComponent;
        return ScriptObject.Behind(DoGameUIComponentMake(id!, parent!, frame.RequireTypeArgument()));
    }

    /// <summary>For <see cref="UILogicBase.Make{T}(string)"/>.</summary>
    public static object? UILogicMake(ref CallFrame frame)
    {
        var name = frame.PopObject() as string;
        var screen = frame.PopTarget() as UILogicBase;
        return ScriptObject.Behind(DoUILogicMake(name!, screen!, frame.RequireTypeArgument()));
    }

    /// <summary>For <see cref="GameUIContainer.EnsureSize{T}"/>.</summary>
    public static object? EnsureSize(ref CallFrame frame)
    {
        var count = frame.PopInt();
        var container = (frame.PopTarget() as GameUIContainer)!;
        var type = frame.RequireTypeArgument();

        var before = container.ChildCount;
        for (var n = before; n < count; n++)
        {
            var child = container.AddChild();
            // The entry of an earlier list still names the widget that listened to it there, which is disposed and not its own any more.
            if (BrixGuiExtensions.ToGameUIComponent(child) is not { } listening || listening != BrixGuiExtensions.ToGameUIComponentEx(child))
                MakeEntry(child, container, type);
        }

        for (var n = before; n > count; n--)
            container.RemoveChildByIndex(0);
        return null;
    }

    /// <summary>For <see cref="GameUIContainer.GetChild{T}"/>. Whether the widget is of that class is not asked.</summary>
    public static object? GetChild(ref CallFrame frame)
    {
        var index = frame.PopInt();
        var container = (frame.PopTarget() as GameUIContainer)!;
        frame.RequireTypeArgument();
        return container.GetChildByIndex(index) is { } child ? ScriptObject.Behind(BrixGuiExtensions.ToGameUIComponentEx(child.SceneObject)) : null;
    }

    /// <summary>For <see cref="GameUIContainer.AddChild{T}"/>. The widget is always a new one.</summary>
    public static object? AddChild(ref CallFrame frame)
    {
        var container = (frame.PopTarget() as GameUIContainer)!;
        var type = frame.RequireTypeArgument();
        return ScriptObject.Behind(MakeEntry(container.AddChild(), container, type));
    }

    public static object? DLog(ref CallFrame frame) => Silence(ref frame);

    public static object? DWarn(ref CallFrame frame) => Silence(ref frame);

    public static object? DError(ref CallFrame frame) => Silence(ref frame);

    /// <summary>Makes a widget of a class of the scripts or of the client for the object that the id names below the parent's.</summary>
    public static GameUIComponent DoGameUIComponentMake(string id, GameUIComponent parent, Type type)
    {
        var widget = NewWidget(type);
        GameUIComponent.Make(widget, id, parent.sceneObject!, parent.LogicHandler, parent);
        return widget;
    }

    /// <summary>Makes a widget of a class of the scripts or of the client for any object.</summary>
    [ForScripts]
    public static GameUIComponent DoGameUIComponentMakeOther(SceneObject sceneObject, GameUIComponent parent, Type type)
    {
        var widget = NewWidget(type);
        GameUIComponent.Make(widget, sceneObject, parent.LogicHandler, parent);
        return widget;
    }

    /// <summary>Makes a widget of a class of the scripts or of the client for the object that the id names in a screen.</summary>
    public static GameUIComponent DoUILogicMake(string id, UILogicBase screen, Type type)
    {
        var widget = NewWidget(type);
        screen.Make(id, widget);
        return widget;
    }

    /// <summary>For a script class, the proxy. A class that is no widget gives none, which fails where it is bound.</summary>
    private static GameUIComponent NewWidget(Type type) => (ScriptObject.Instantiate(type, noParam) as GameUIComponent)!;

    private static GameUIComponent MakeEntry(SceneObject child, GameUIContainer container, Type type)
    {
        // The entry's last widget leaves first: the new one then finds no handlers of another on the object.
        container.Vacate(child);
        var widget = DoGameUIComponentMakeOther(child, container, type);
        GameUIContainer.Record(child, widget);
        return widget;
    }

    private static object? Silence(ref CallFrame frame)
    {
        _ = (object?[]?)frame.PopObject();
        frame.PopObject();
        return null;
    }
}
