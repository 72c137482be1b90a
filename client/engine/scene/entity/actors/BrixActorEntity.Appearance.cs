/*
 * Changes how a loaded actor is drawn: its shadow, its outline, its face and the effects on its
 * materials. Effects go through one MaterialAI per actor, made on first use, and are applied
 * renderer by renderer. The ShadowType setter undoes the old kind of shadow before it builds the
 * new one. Shader swaps also reach attached actors that have models of their own.
 * ReleaseAppearance must run before the scene object is given up, because the state kept here
 * refers to that object's renderers.
 */
using System.Numerics;
using BrixEngine.Implement;
using Stage;

namespace BrixEngine;

// The actor's shadow, outline, face and material effects.
public sealed partial class BrixActorEntity
{
    private const string FakeShadowPath = "FakeShadow/FakeShadow";
    private const string PlanarShadowShaderName = "sf/planar-shadow";
    private const string PlanarShadowEffectName = "PlanarShadow";
    private const string OutlineShaderName = "sf/role-Outline";
    private const string OutlineEffectName = "Outline";
    /// <summary>
    /// Compared with the end of a renderer's name, case included: "hero_face" fits, "face_01" does
    /// not.
    /// </summary>
    private const string RoleFaceRenderName = "face";
    private const string FacePropertyName = "_FaceIndex";

    /// <summary>
    /// Shared by all actors; the same object is handed in to add the effect and to remove it.
    /// </summary>
    private static readonly MaterialInfo mPlanarEffect = new() { name = PlanarShadowEffectName, newShaderName = PlanarShadowShaderName };
    private static readonly MaterialInfo mOutLineEffect = new() { name = OutlineEffectName, newShaderName = OutlineShaderName };
    private static Template? fakeshadowTemplate;

    private MaterialAI? _materialAiInst;
    private EShadowType _curShadowType;
    private Transform? _fakeShadowTrans;
    private Renderer? mFaceRenderer;

    /// <summary>
    /// Reading this creates the helper. Code that only asks or releases uses the field, so that it
    /// makes none needlessly.
    /// </summary>
    public MaterialAI MaterialAiInst => _materialAiInst ??= new MaterialAI { FindBase = renderer => GetComponent<BrixEntityMaterial>()?.BaseOf(renderer) };

    public EShadowType ShadowType
    {
        get => _curShadowType;
        set
        {
            if (value == _curShadowType)
                return;

            // The old kind is cleared away first: layer, planar effect, fake shadow object. From
            // fake to planar, the object is destroyed, the layer goes to Default and then Player,
            // and the effect is added.
            Layer = LayerDef.Default;
            if (_curShadowType == EShadowType.E_PlanarShadow)
                RemoveMaterialEffect(mPlanarEffect);

            RemoveFakeShadow();
            if (value is EShadowType.E_PlanarShadow or EShadowType.E_RealShadow)
                Layer = LayerDef.Player;

            if (value == EShadowType.E_PlanarShadow)
                AddMaterialEffect(mPlanarEffect);
            else if (value == EShadowType.E_FakeShadow)
                AddFakeShadow();

            _curShadowType = value;
        }
    }

    /// <summary>
    /// The shadow is a child of the actor, so it is moved down as the actor rises: a height of 1.5
    /// puts it at 0.2 - 1.5 = -1.3. The start value is float.MinValue, so that the first height
    /// set, even 0, counts as a change.
    /// </summary>
    public float HeightAboveGround
    {
        get;
        set
        {
            if (value != field && _fakeShadowTrans)
                _fakeShadowTrans!.LocalPosition = new Vector3(0, 0.2f - value, 0);

            field = value;
        }
    } = float.MinValue;

    public void ActorOutlineSwtich(bool openFlag)
    {
        if (openFlag)
            AddMaterialEffect(mOutLineEffect);
        else
            RemoveMaterialEffect(mOutLineEffect);
    }

    public void SetFace(int faceIndex)
    {
        if (faceIndex < 0)
            return;

        // The renderer is looked up once and kept; the search runs again only when there is none
        // or it is gone. ReleaseAppearance drops it, as a reload brings other renderers.
        if (!mFaceRenderer)
            mFaceRenderer = LiveRenderers.FirstOrDefault(renderer => renderer.Name.EndsWith(RoleFaceRenderName, StringComparison.Ordinal));

        if (mFaceRenderer)
            MaterialAiInst.SetMaterialPropertyValue(mFaceRenderer, FacePropertyName, faceIndex);
    }

    public void UpdateLookAtPos(Vector3 pos)
    {
        if (IsLoaded)
            mHeadCtrl?.SetLookAtPosition(pos);
    }

    public void SetLookaAtSwitch(bool switchFlag)
    {
        if (IsLoaded)
            mHeadCtrl?.switchFlag = switchFlag;
    }

    /// <summary>
    /// Reaches the renderers that are live at the time of the call.
    /// </summary>
    public void AddMaterialEffect(MaterialInfo effect)
    {
        foreach (var renderer in LiveRenderers)
            MaterialAiInst.AddEffect(renderer, effect);
    }

    public void RemoveMaterialEffect(MaterialInfo effect)
    {
        foreach (var renderer in LiveRenderers)
            MaterialAiInst.RemoveEffect(renderer, effect);
    }

    public void ReplaceMaterialEffect(MaterialInfo effect)
    {
        foreach (var renderer in LiveRenderers)
            MaterialAiInst.ReplaceEffect(renderer, effect);
    }

    public void StopMaterialEffect(string effectName)
    {
        foreach (var renderer in LiveRenderers)
            MaterialAiInst.StopEffect(renderer, effectName);
    }

    public void StopAllMatEffect()
    {
        foreach (var renderer in LiveRenderers)
            MaterialAiInst.StopAllEffect(renderer);
    }

    /// <summary>
    /// Each attached actor runs this same override, so the swap travels down to attachments of
    /// attachments. Virtual ones are left out, or their models would be handled twice.
    /// </summary>
    public override void ReplaceShader(MaterialEffectInfo info)
    {
        base.ReplaceShader(info);
        for (var i = 0; i < Attaches.Count; i++)
            Wearer(i)?.ReplaceShader(info);
    }

    public override void OriginalShader()
    {
        base.OriginalShader();
        for (var i = 0; i < Attaches.Count; i++)
            Wearer(i)?.OriginalShader();
    }

    public override void StopShader(string name, bool destory)
    {
        base.StopShader(name, destory);
        for (var i = 0; i < Attaches.Count; i++)
            Wearer(i)?.StopShader(name, destory);
    }

    /// <summary>
    /// Asks the field, so an actor that never had an effect answers with an empty sequence and
    /// creates nothing.
    /// </summary>
    internal override IEnumerable<Material> AddedMaterials(Renderer renderer) => _materialAiInst?.AddedMaterials(renderer) ?? [];

    /// <summary>The attached actor at that place, if it wears what this one does. The models of a virtual one are this one's own.</summary>
    private BrixActorEntity? Wearer(int index) => Follower(index) is { IsVirtual: false } actor ? actor : null;

    private void AddFakeShadow()
    {
        // Without a live renderer there is nothing to cast a shadow, and no object is made.
        if (!LiveRenderers.Any())
            return;

        // The template is static: the first actor to need it loads it for the others.
        if (!fakeshadowTemplate)
            fakeshadowTemplate = BuiltIn.Load<Template>(FakeShadowPath);

        if (fakeshadowTemplate?.Create() is not { } shadow)
            return;

        shadow.SetLayerDeep(LayerDef.FakeShadow);
        _fakeShadowTrans = shadow.Transform;
        // The parent comes first, so that the position and scale set next are relative to the
        // actor.
        _fakeShadowTrans.SetParent(Transform, keepWorld: false);
        (_fakeShadowTrans.LocalPosition, _fakeShadowTrans.LocalScale) = (new Vector3(0, 0.1f, 0), new Vector3(2));
    }

    private void RemoveFakeShadow()
    {
        StageObject.Destroy(_fakeShadowTrans?.SceneObject);
        // Once this is null, HeightAboveGround no longer tries to move the destroyed shadow.
        _fakeShadowTrans = null;
    }

    /// <summary>Also for a reload: what is known of the old object's renderers must not be applied to its next life.</summary>
    private void ReleaseAppearance()
    {
        RemoveFakeShadow();
        // Each renderer is released while the helper still exists; the temporary materials follow,
        // and the reference is dropped last. Renderers may be null, which counts as none.
        foreach (var renderer in Renderers ?? [])
            _materialAiInst?.ReleaseWithRender(renderer);

        _materialAiInst?.ReleaseTempMaterials();
        (_materialAiInst, mFaceRenderer) = (null, null);
    }
}
