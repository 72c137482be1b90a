using BrixEngine.Implement;
using Stage;

namespace BrixEngine;

/// <summary>Finds, layers and measures what hangs below a scene object.</summary>
public static class SceneObjectUtil
{
    private const string Self = "self";

    /// <summary>The first object of that name in the tree, the given one included, depth first.</summary>
    public static SceneObject? GetSceneObjectByName(SceneObject sceneObject, string name) =>
        sceneObject.Name == name ? sceneObject : sceneObject.FindDeep(name);

    /// <summary>The place that things are bound to: of the object itself for "self", else of the named one below it.</summary>
    public static Transform? GetBindPoint(SceneObject sceneObject, string name) =>
        name == Self ? sceneObject.Transform : GetSceneObjectByName(sceneObject, name)?.Transform;

    /// <summary>Sets the layer of the whole tree. What lights the scene keeps its layer, unless it is enforced.</summary>
    public static void SetLayer(SceneObject sceneObject, int layer, bool enforceSet)
    {
        if (enforceSet || sceneObject.Layer is not (LayerDef.LIGHT_FACE or LayerDef.Effect or LayerDef.Shadow_Light_Face or LayerDef.FakeShadow))
            sceneObject.Layer = layer;

        foreach (var child in sceneObject.Transform)
            SetLayer(child.SceneObject, layer, enforceSet);
    }

    /// <summary>The box around all models in the tree, inactive ones included, with its centre relative to the object's place.</summary>
    public static Bounds GetSceneObjectBounds(SceneObject sceneObject)
    {
        var box = default(Bounds);
        foreach (var renderer in sceneObject.GetAllInChildren<Renderer>(includeInactive: true))
        {
            if (renderer is MeshRenderer or SkinnedMeshRenderer)
                box = MathUtil.IsBoundsInvalide(box) ? renderer.Bounds : box.Including(renderer.Bounds);
        }

        var place = sceneObject.Transform.Position;
        return new Bounds(box.Min - place, box.Max - place);
    }
}
