using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>What the widgets ask of the game, and small tools for UI objects.</summary>
public static class BrixGUITools
{
    /// <summary>Asks for an asset by name. The callback gets the name and the asset, or nothing when there is none.</summary>
    public static Action<string, Action<string, StageObject?>, LoadPriority>? GetAssetAction;

    /// <summary>Gives back what <see cref="GetAssetAction"/> handed out.</summary>
    public static Action<string, StageObject?>? ReleaseAssetAction;

    /// <summary>Raised once for every text of a template, when it is shown for the first time.</summary>
    public static Action<Text>? OnActChangeTemplateTextLanguage;

    /// <summary>The camera that shows the UI.</summary>
    public static Camera? UICamera;

    /// <summary>Puts a copy of the template below the parent: unturned, in its middle, at the template's scale.</summary>
    public static SceneObject AddChild(SceneObject parent, SceneObject template)
    {
        var child = template.Clone(parent);
        var place = child.Transform;
        place.LocalScale = template.Transform.LocalScale;
        place.LocalPosition = Vector3.Zero;
        place.LocalRotation = Quaternion.Identity;
        return child;
    }

    public static T AddMissingComponent<T>(SceneObject sceneObject) where T : Component, new() => sceneObject.GetOrAdd<T>();

    /// <summary>The object's own tweens by their group numbers.</summary>
    public static Dictionary<int, TweenGroup> GetTweenGroup(SceneObject sceneObject, Action<int, UITweener>? onProcessTweener = null)
    {
        var groups = new Dictionary<int, TweenGroup>();
        foreach (var tween in sceneObject.GetAll<UITweener>())
        {
            if (!groups.TryGetValue(tween.tweenGroup, out var group))
                groups[tween.tweenGroup] = group = new TweenGroup();
            onProcessTweener?.Invoke(tween.tweenGroup, tween);
            group.Tweens.Add(tween);
        }

        return groups;
    }

    /// <summary>The tweens of that group number on the object and everything below it.</summary>
    [ForScripts]
    public static TweenGroup GetTweenGroupByIndex(SceneObject sceneObject, int index)
    {
        var group = new TweenGroup();
        foreach (var tween in sceneObject.GetAllInChildren<UITweener>(includeInactive: true))
        {
            if (tween.tweenGroup == index)
                group.Tweens.Add(tween);
        }

        return group;
    }

    /// <summary>Names a method for a message.</summary>
    public static string GetFuncName(object? obj, string? method)
    {
        if (obj is null)
            return "<null>";
        var name = obj.GetType().ToString();
        var slash = name.LastIndexOf('/');
        if (slash > 0)
            name = name[(slash + 1)..];
        return string.IsNullOrEmpty(method) ? name : $"{name}/{method}";
    }

    /// <summary>Nothing to do in a running game.</summary>
    public static void RegisterUndo(StageObject obj, string name)
    {
    }

    /// <summary>Nothing to do in a running game.</summary>
    public static void SetDirty(StageObject obj)
    {
    }
}
