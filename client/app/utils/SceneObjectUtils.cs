using BrixEngine;
using Stage;

namespace Utils;

/// <summary>Layers, children and paths of scene objects.</summary>
public static class SceneObjectUtils
{
    /// <summary>Sets the layer of a whole tree.</summary>
    public static void SetLayer(SceneObject sceneObject, int layer, bool enforceSet = false) => sceneObject.SetLayerDeep(layer);

    /// <summary>Sets the layer of the one object.</summary>
    public static void impSceneObjectlayer(SceneObject sceneObject, int layer, bool force) => sceneObject.Layer = layer;

    /// <summary>The first object of that name in the tree, the given one included.</summary>
    public static SceneObject? FindChild(SceneObject sceneObject, string name) => SceneObjectUtil.GetSceneObjectByName(sceneObject, name);

    /// <summary>The names from the root down to the object, joined by "/".</summary>
    public static string? GetHierarchyPath(Transform? transform, Transform? root = null) => GetHierarchyPath(transform, root?.Name ?? "");

    /// <summary>The names from the nearest object called <paramref name="rootName"/> down, joined by "/".</summary>
    public static string? GetHierarchyPath(Transform? transform, string rootName)
    {
        if (transform is null)
            return null;

        return transform.Name == rootName || transform.Parent is null
            ? transform.Name
            : $"{GetHierarchyPath(transform.Parent, rootName)}/{transform.Name}";
    }
}
