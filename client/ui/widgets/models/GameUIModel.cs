using System.Numerics;
using BrixEngine;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>A model that stands in a screen, above the screen's canvas. Its scale and local pose may be set before it has come.</summary>
/// <remarks>One of its units is one of the canvas, so it needs a scale. Its clips are named "template@clip".</remarks>
[ForScripts]
public class GameUIModel : GameUIComponent
{
    private const int SeeThroughQueue = 3000;
    private const float NextClipFade = 0.3f;

    /// <summary>Raised at the end of every load.</summary>
    public SafeAction<GameUIModel> OnActOnLoadResEnd;

    protected SceneObject? actor;
    protected ClipPlayer? mAnim;

    /// <summary>Moves the model along a path; only with <see cref="IsNeedTweenPath"/>.</summary>
    protected TweenPath? tweenPath;

    private readonly List<AnimationClip> listAnClip = [];
    private readonly Dictionary<CombineMeshTexture, int> dictCombineMeshTexture = [];
    private readonly Dictionary<Renderer, int> dictRendererQueue = [];
    private readonly Dictionary<Material, int> ownQueues = [];
    private readonly List<Renderer> switchedOff = [];
    private Vector3 mScale = Vector3.One, mPostion, mLocalPostion, mRotation, mLocalRotation;
    private string loadedName = "";
    private int lastRequest;

    /// <summary>Setting it loads nothing, see <see cref="Load"/>.</summary>
    public string TemplateName { get; set; } = "";

    public SceneObject? Actor => actor;

    public bool IsAnim2D { get; set; }

    public CombineMeshTexture[] CombineMeshTexture { get; set; } = [];

    public Renderer[] Renderers { get; set; } = [];

    /// <summary>The highest sorting order that the model had when it came.</summary>
    public virtual int MaxSortingOrder { get; set; }

    public Vector3 Scale
    {
        get => Place is null ? Vector3.One : mScale;
        set
        {
            mScale = value;
            Place?.LocalScale = value;
        }
    }

    /// <summary>The model's place in the world, not the widget's.</summary>
    public new Vector3 Position
    {
        get => Place?.Position ?? mPostion;
        set
        {
            mPostion = value;
            Place?.Position = value;
        }
    }

    public Vector3 LocalPosition
    {
        get => Place?.LocalPosition ?? mLocalPostion;
        set
        {
            mLocalPostion = value;
            Place?.LocalPosition = value;
        }
    }

    /// <summary>Degrees, in the world.</summary>
    public Vector3 Rotation
    {
        get => mRotation;
        set
        {
            mRotation = value;
            Place?.Euler = value;
        }
    }

    public Vector3 LocalRotation
    {
        get => mLocalRotation;
        set
        {
            mLocalRotation = value;
            Place?.LocalEuler = value;
        }
    }

    /// <summary>Draws every part of the model that much above its own sorting order.</summary>
    public int NewSortingOrder
    {
        set
        {
            foreach (var (texture, order) in dictCombineMeshTexture)
                texture.sortingOrder = order + value;
            foreach (var (renderer, order) in dictRendererQueue)
                renderer.SortingOrder = order + value;
        }
    }

    protected virtual bool IsNeedTweenPath => false;

    protected virtual string AniPrefixName => TemplateName.Split('.')[0] + "@";

    private Transform? Place => actor ? actor!.Transform : null;

    /// <summary>Asks for the model; it takes the place of one that is there. A disposed widget gets none: nobody would give it back.</summary>
    public void Load()
    {
        if (IsDispose || string.IsNullOrEmpty(TemplateName))
            return;
        var request = ++lastRequest;
        BrixRootCore.ResMgr.GetAsset(TemplateName, (name, asset) => Receive(request, name, asset), LoadPriority.MostPrior);
    }

    public void RegainSortingOrder() => NewSortingOrder = ScreenLayer.OrderOf(this);

    public void PlayAni(string name, WrapMode mode, bool crossFade) => PlayAni(name, "", mode, mode, crossFade);

    /// <summary>Plays a clip and then another, if one is named. A clip that the model does not have is ignored.</summary>
    public void PlayAni(string name, string? nextName, WrapMode mode, WrapMode nextMode, bool crossFade)
    {
        name = FormatAniName(name);
        if (!mAnim || mAnim![name] is not { } state || !listAnClip.Contains(state.Clip))
            return;
        state.Wrap = mode;
        if (crossFade)
            mAnim.CrossFade(name);
        else
            mAnim.Play(name);

        if (string.IsNullOrEmpty(nextName) || mAnim[FormatAniName(nextName)] is not { } next)
            return;
        next.Wrap = nextMode;
        mAnim.CrossFadeQueued(next.Name, crossFade ? NextClipFade : 0);
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        ShowModel(true);
    }

    public override void OnHide()
    {
        base.OnHide();
        ShowModel(false);
    }

    public override void Dispose()
    {
        base.Dispose();
        lastRequest++;
        NewSortingOrder = 0;
        OnDestroy();
        ReleaseModel();
        TemplateName = "";
    }

    /// <summary>The model has come, and is still wanted.</summary>
    protected virtual void OnLoadRes(string name, StageObject? obj)
    {
        (actor, loadedName) = ((SceneObject)obj!, name);
        mAnim = actor.Get<ClipPlayer>();
        actor.Transform.SetParent(sceneObject!.Transform, keepWorld: false);
        (LocalPosition, LocalRotation, Scale) = (mLocalPostion, mLocalRotation, mScale);
        actor.SetActive(true);
        RaiseAboveCanvas();
        ShowModel(CachedVisible);

        tweenPath = IsNeedTweenPath ? actor.GetOrAdd<TweenPath>() : null;
        tweenPath?.movePath = [];
        tweenPath?.Enabled = false;
        listAnClip.AddRange(mAnim?.Clips ?? []);
        OnActOnLoadResEnd.SafeInvoke(this);
    }

    /// <summary>The widget is disposed; its model is still there.</summary>
    protected virtual void OnDestroy()
    {
    }

    private string FormatAniName(string name) => name.Contains('@') ? name : AniPrefixName + name;

    private void Receive(int request, string name, StageObject? asset)
    {
        if (request != lastRequest || !sceneObject || asset is not SceneObject)
        {
            BrixRootCore.ResMgr.ReleaseAsset(name, asset);
            return;
        }

        ReleaseModel();
        OnLoadRes(name, asset);
    }

    private void RaiseAboveCanvas()
    {
        CombineMeshTexture = [.. actor!.GetAllInChildren<CombineMeshTexture>(includeInactive: true)];
        IsAnim2D = true;
        foreach (var texture in CombineMeshTexture)
            dictCombineMeshTexture[texture] = texture.sortingOrder;

        Renderers = [.. actor.GetAllInChildren<Renderer>(includeInactive: true)];
        foreach (var renderer in Renderers)
        {
            dictRendererQueue[renderer] = renderer.SortingOrder;
            foreach (var material in renderer.Materials.OfType<Material>())
            {
                ownQueues.TryAdd(material, material.Queue);
                material.Queue = SeeThroughQueue;
            }
        }

        RegainSortingOrder();
        MaxSortingOrder = ScreenLayer.OrderOf(this) + dictCombineMeshTexture.Values.Concat(dictRendererQueue.Values).Append(0).Max();
    }

    private void ShowModel(bool show)
    {
        if (!actor)
            return;
        actor!.SetLayerDeep(show ? ScreenLayer.Of(this) : LayerDef.Player);
        // The scene's own camera draws the players' layer.
        SwitchRenderers(show);
    }

    private void SwitchRenderers(bool on)
    {
        if (!on)
            switchedOff.AddRange(Renderers.Where(static renderer => renderer.Enabled));
        foreach (var renderer in switchedOff)
            renderer.Enabled = on;
        if (on)
            switchedOff.Clear();
    }

    /// <summary>Gives the model back as it came.</summary>
    private void ReleaseModel()
    {
        NewSortingOrder = 0;
        foreach (var (material, queue) in ownQueues)
            material.Queue = queue;
        ownQueues.Clear();
        if (actor is not null)
        {
            mAnim?.Stop();
            actor.SetActive(false);
            SwitchRenderers(true);
            BrixRootCore.ResMgr.ReleaseAsset(loadedName, actor);
        }

        (actor, mAnim, tweenPath) = (null, null, null);
        (CombineMeshTexture, Renderers) = ([], []);
        dictCombineMeshTexture.Clear();
        dictRendererQueue.Clear();
        listAnClip.Clear();
    }
}
