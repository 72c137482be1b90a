using Stage;
using Utils;

namespace BrixGame;

/// <summary>Leads from the names of a template to its objects, and from objects back to their widgets.</summary>
[ForScripts]
public static class BrixGuiExtensions
{
    /// <summary>Shows a short tip with the given text.</summary>
    public static SafeAction<string> GameShowMesageTips;

    public static SafeAction GameHideMesageTips;

    /// <summary>
    /// The object that a widget id such as "Window:Buttons:Close" names. A first name that is the root's own counts from there;
    /// any other is looked for at every depth.
    /// </summary>
    public static SceneObject? GetUiComponentByID(SceneObject root, string id)
    {
        var end = id.IndexOf(':');
        var first = end < 0 ? id.AsSpan() : id.AsSpan(0, end);
        if (!first.SequenceEqual(root.Name))
            return getChildByPath(root, id);
        return end < 0 ? root : root.Child(id[(end + 1)..], ':');
    }

    /// <summary>The widget that registered for touches on the object.</summary>
    public static GameUIComponent? ToGameUIComponent(SceneObject? sceneObject) => ToGameUIComponent<GameUIComponent>(sceneObject);

    public static T? ToGameUIComponent<T>(SceneObject? sceneObject) where T : GameUIComponent =>
        sceneObject ? sceneObject!.Get<EventTriggerListener>()?.parameter as T : null;

    /// <summary>The widget that a container made for the object.</summary>
    public static GameUIComponent? ToGameUIComponentEx(SceneObject? sceneObject) => ToGameUIComponentEx<GameUIComponent>(sceneObject);

    public static T? ToGameUIComponentEx<T>(SceneObject? sceneObject) where T : GameUIComponent =>
        sceneObject ? sceneObject!.Get<ComParameter>()?.parameter as T : null;

    /// <summary>What the path leads to from the first object, itself included and depth first, from which it leads anywhere.</summary>
    private static SceneObject? getChildByPath(SceneObject from, string path)
    {
        if (from.Child(path, ':') is { } found)
            return found;
        foreach (var child in from.Transform)
        {
            if (getChildByPath(child.SceneObject, path) is { } below)
                return below;
        }

        return null;
    }
}
