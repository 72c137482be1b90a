/*
 * Loads an effect by name and hangs it on its vessel's model. TemplateName must be set before
 * Load, whose answer reaches OnLoadRes. Visibility, scale and render queue set before then are
 * kept in fields and applied on arrival. After destroy the vessel is forgotten, so an effect that
 * arrives late is handed straight back.
 */
using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>Smoke, wake or spray that goes wherever its vessel goes.</summary>
public class ShipBuildEffect(ShipBuild vessel)
{
    private static readonly Vector3 Place = new(0, 0, 0.1f);

    private float scale = 1;

    /// <summary>-1 leaves the effect its own sorting order.</summary>
    private int renderQueue = -1;

    private ShipBuild? _shipBuild = vessel;
    private SceneObject? actor;
    private UIEffectScale? effScale;
    private bool isWanted;

    public string TemplateName { get; set; } = "";

    /// <summary>Hidden at first. One that is shown while it loads appears when it has.</summary>
    public bool Visible
    {
        get => actor && actor!.ActiveInHierarchy;
        set
        {
            isWanted = value;
            if (actor)
                actor!.SetActive(value);
        }
    }

    public void Load()
    {
        if (TemplateName.Length > 0)
            BrixRootCore.ResMgr.GetAsset(TemplateName, OnLoadRes, LoadPriority.MostPrior);
    }

    public void SetScale(float scale, int renderQueue)
    {
        (this.scale, this.renderQueue) = (scale, renderQueue);
        if (!effScale)
            return;

        effScale!.Scale = scale;
        effScale.RenderQueue = renderQueue;
    }

    /// <summary>
    /// Releases before the fields are cleared, because the release needs both the name and the
    /// object.
    /// </summary>
    public void destroy()
    {
        Visible = false;
        if (actor)
            BrixRootCore.ResMgr.ReleaseAsset(TemplateName, actor);
        (TemplateName, _shipBuild, actor, effScale) = ("", null, null, null);
    }

    protected virtual void OnLoadRes(string name, StageObject? thing)
    {
        if (thing is not SceneObject effect || _shipBuild?.DisplayObj is not { IsDestroyed: false } hull)
        {
            // Uses the name handed in, since destroy may have emptied TemplateName while the load
            // ran.
            BrixRootCore.ResMgr.ReleaseAsset(name, thing);
            return;
        }

        actor = effect;
        var place = effect.Transform;
        place.SetParent(hull.Transform, keepWorld: false);
        (place.LocalPosition, place.LocalRotation, place.LocalScale) = (Place, Quaternion.Identity, Vector3.One);
        effScale = effect.GetOrAdd<UIEffectScale>();
        // Repeats the stored values now that effScale exists; earlier calls could only store them.
        SetScale(scale, renderQueue);
        Visible = isWanted;
    }
}
