using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>A particle effect that stands in a screen. What is set before it has come is applied then, but for its rotation.</summary>
/// <remarks>The effect is an entity of the game's scene and ends with that. One of its units is one of the canvas.</remarks>
[ForScripts]
public class GameUIEffect : GameUIComponent
{
    private const string MaskMaterial = "shader/game/UI/UI-EffectMaskM";

    /// <summary>Called once, after the next load.</summary>
    public Action<GameUIEffect>? Loadback;

    private readonly List<(ParticleSystem System, Material[] Own, Material Masked)> masked = [];
    private IEntity? actor;
    private string templateName = "";
    private float scale = 1;
    private int renderQueue = -1;
    private UIEffectScale? effScale;
    private bool isUnTimeScale, isAddMask;

    /// <summary>Plays another effect: at once, or when the widget is shown if it is hidden and has one already.</summary>
    public string TemplateName
    {
        get => templateName;
        set
        {
            var isSame = value == templateName;
            templateName = value;
            if (Actor && isSame)
                ApplyLayer();
            else if (!Actor || Visible)
                Play();
        }
    }

    public SceneObject? Actor => actor?.SceneObject;

    public bool EffectVisible { get => actor?.Visible ?? false; set => actor?.Visible = value; }

    /// <summary>Sets the factor of the particles' sizes, and their sorting order. Without one they lie just above the widget's canvas.</summary>
    public void SetScale(float scale, int renderQueue)
    {
        (this.scale, this.renderQueue) = (scale, renderQueue);
        effScale?.RenderQueue = renderQueue == -1 ? ScreenLayer.OrderOf(this) + 1 : renderQueue;
        effScale?.Scale = scale;
    }

    public void SetRotation(float yaw, float pitch, float roll) =>
        Actor?.Transform.LocalRotation = Rotations.FromEuler(yaw, 0, roll) * Rotations.FromEuler(yaw, 0, pitch);

    public void SetLoadPriority(LoadPriority priority) => actor?.Priority = priority;

    /// <summary>Lets the effect run in real time.</summary>
    public void UnTimeScale()
    {
        isUnTimeScale = true;
        effScale?.UnTimeScale();
    }

    /// <summary>Has size, order and layer applied again.</summary>
    public void Refresh()
    {
        effScale?.Dirty = true;
        ApplyLayer();
    }

    public void ReStart()
    {
        effScale?.ReStart();
        ApplyLayer();
    }

    /// <summary>Lets the nearest mask above the widget cut the particles off.</summary>
    public void AddMask()
    {
        isAddMask = true;
        if (!Actor)
            return;
        if (masked.Count == 0 && BuiltIn.Load<Material>(MaskMaterial) is { } pattern)
        {
            foreach (var system in sceneObject!.GetAllInChildren<ParticleSystem>(includeInactive: true))
                Mask(system, pattern);
        }

        FindMask()?.RefreshRange();
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        if (templateName.Length > 0 && actor?.Name != templateName)
            Play();
        else
            ApplyLayer();
    }

    public override void Dispose()
    {
        base.Dispose();
        BrixRoot.Scene.OnLeaveScene -= DisposeActor;
        DisposeActor();
    }

    /// <summary>Ends the effect, and gives it back as it came.</summary>
    public void DisposeActor()
    {
        foreach (var (system, own, material) in masked)
        {
            if (system)
                system.SharedMaterials = own;
            StageObject.Destroy(material);
        }

        masked.Clear();
        StageObject.Destroy(effScale);
        if (actor is not null)
        {
            actor.OnLoadResource -= OnLoadRes;
            BrixRoot.Scene.DelEntity(actor);
        }

        (actor, effScale) = (null, null);
    }

    internal override void ReturnToScreen()
    {
        base.ReturnToScreen();
        BrixRoot.Scene.OnLeaveScene += DisposeActor;
    }

    protected override void OnInit() => BrixRoot.Scene.OnLeaveScene += DisposeActor;

    private void Play()
    {
        DisposeActor();
        if (IsDispose || templateName.Length == 0)
            return;
        actor = BrixRoot.Scene.AddEffect(templateName, Vector3.Zero, Quaternion.Identity, 1, -1);
        actor.OnLoadResource += OnLoadRes;
        if (BrixRoot.BrixQualityMgr.CanCacheObject)
            actor.Load();
    }

    private void OnLoadRes()
    {
        if (actor is not { SceneObject: { } effect })
            return;
        if (!sceneObject)
        {
            effect.SetActive(false);
            return;
        }

        ApplyLayer();
        actor.Parent = sceneObject!.Transform;
        actor.Scale = Vector3.One;
        effScale = effect.GetOrAdd<UIEffectScale>();
        SetScale(scale, renderQueue);
        if (isUnTimeScale)
            UnTimeScale();

        var loadback = Loadback;
        Loadback = null;
        loadback?.Invoke(this);
        if (isAddMask)
            AddMask();
    }

    private void ApplyLayer() => Actor?.SetLayerDeep(ScreenLayer.Of(this));

    private void Mask(ParticleSystem system, Material pattern)
    {
        var material = new Material(pattern);
        if (system.SharedMaterial is { } old)
        {
            material.MainTexture = old.MainTexture;
            material.Set("_TintColor", old.Has("_TintColor") ? old.GetColor("_TintColor") : old.Color);
            material.Set("_Covers", old.Shader.Name == "Particles/Additive" ? 0 : 1f);
        }

        masked.Add((system, [.. system.SharedMaterials], material));
        system.Material = material;
    }

    /// <summary>A plain clip knows nothing of particles, and is exchanged.</summary>
    private UIMask? FindMask()
    {
        if (sceneObject!.GetInParents<UIMask>(includeInactive: true) is { } found)
            return found;
        var plain = sceneObject.GetInParents<RectClip>(includeInactive: true);
        while (plain is not null && plain.GetType() != typeof(RectClip))
            plain = plain.SceneObject.Parent?.GetInParents<RectClip>(includeInactive: true);
        if (plain is null)
            return null;

        StageObject.DestroyNow(plain);
        var mask = plain.SceneObject.Add<UIMask>();
        mask.Padding = plain.Padding;
        return mask;
    }
}
