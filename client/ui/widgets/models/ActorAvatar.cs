using System.Numerics;
using BrixEngine;
using BrixEngine.Editor.BrixEngine.util;
using Stage;

namespace BrixGame;

/// <summary>An actor of the game's scene that a screen shows. What is set before it has come is applied then.</summary>
[ForScripts]
public abstract class ActorAvatar : GameUIComponent
{
    protected IBrixActorEntity? actor;

    private string pendingName = "", m_PlayAnimation = "", shadername = "";
    private float yaw, pitch;
    private Vector3 scale = Vector3.One, m_rotation, m_position, m_scale;
    private Vector3? m_color;
    private MaterialEffectInfo cachedInfo;
    private Shader? OldShader;

    /// <summary>Shows another actor: at once, or when a hidden widget is shown. It reads what is still to be made.</summary>
    public string TemplateName
    {
        get => pendingName;
        set
        {
            if (value == pendingName)
                return;
            pendingName = value;
            if (Visible)
                ShowPending();
        }
    }

    public Vector3 Scale
    {
        get => actor?.Scale ?? scale;
        set
        {
            scale = value;
            actor?.Scale = value;
        }
    }

    /// <summary>Stands before the names of the clips of every actor that is loaded from now on.</summary>
    public string AnimationPrefix { get; set; } = "";

    /// <summary>Called after every load.</summary>
    public Action? OnLoadAction { get; set; }

    /// <summary>Where the last drag began that turned the actor.</summary>
    public Vector2 startPos { get; private set; }

    protected virtual bool IsSetLayer => true;

    protected virtual bool IsSetParent => true;

    /// <summary>The actor, once it has its object.</summary>
    protected IBrixActorEntity? Loaded => actor?.SceneObject is { IsDestroyed: false } ? actor : null;

    protected bool IsScreenVisible => LogicHandler?.Frame is { Visible: true };

    private IEnumerable<Material> Materials =>
        Loaded?.SceneObject!.GetAllInChildren<Renderer>(includeInactive: true).Select(static renderer => renderer.Material).OfType<Material>() ?? [];

    // Eyes and mouth are painted by the face's own shader: any other leaves a blank mask.
    private IEnumerable<Material> BodyMaterials => Materials.Where(static material => !material.Has("_FaceIndex"));

    public void SetAnimationPrefix(string prefix)
    {
        if (Loaded is { } loaded)
            loaded.AnimationPrefix = prefix;
        else
            AnimationPrefix = prefix;
    }

    public void SetLoadEndPlayAni(string name) => m_PlayAnimation = name;

    /// <summary>Plays a clip now, or as soon as the actor can be seen.</summary>
    public abstract void PlayAnimation(string name);

    /// <summary>Plays an act, without its turns to targets.</summary>
    public void PlayACT(string act) =>
        Loaded?.PlayAct(act, ActType.TurnToTarget | (SetUpUtils.IsOpenSoundEffect() ? ActType.None : ActType.ActorSound));

    public void StopACT() => Loaded?.StopAct();

    public void SetRotation(float yaw, float pitch)
    {
        (this.yaw, this.pitch) = (yaw, pitch);
        Loaded?.LocalRotation = Rotations.FromEuler(pitch, 0, 0) * Rotations.FromEuler(0, yaw, 0);
    }

    public void SetLocalRotation(float x, float y, float z)
    {
        if (Loaded is { } loaded)
            loaded.LocalRotation = Rotations.FromEuler(x, y, z);
        else
            m_rotation = new Vector3(x, y, z);
    }

    public void SetLocalPosition(float x, float y, float z)
    {
        if (Loaded is { } loaded)
            loaded.LocalPosition = new Vector3(x, y, z);
        else
            m_position = new Vector3(x, y, z);
    }

    public void SetScale(float x, float y, float z)
    {
        if (Loaded is { } loaded)
            loaded.Scale = new Vector3(x, y, z);
        else
            m_scale = new Vector3(x, y, z);
    }

    /// <summary>Tints the actor; each channel from 0 to 255.</summary>
    public void SetShaderColor(float r, float g, float b)
    {
        if (Loaded is null)
            m_color = new Vector3(r, g, b);
        foreach (var material in Materials)
            material.Color = new Color(r / 255, g / 255, b / 255);
    }

    public void SetShader(string name)
    {
        if (Loaded is null)
        {
            shadername = name;
        }
        else if (Looks.FindShader(name) is { } shader)
        {
            OldShader ??= BodyMaterials.FirstOrDefault()?.Shader;
            UseShader(shader);
        }
    }

    /// <summary>Undoes <see cref="SetShader"/>.</summary>
    public void ToDefaultShader()
    {
        if (OldShader is not null)
            UseShader(OldShader);
        OldShader = null;
    }

    public void ReplaceShader(MaterialEffectInfo info)
    {
        if (string.IsNullOrEmpty(info.name))
            return;
        if (Loaded is not { } loaded)
        {
            cachedInfo = info;
            return;
        }

        if (!loaded.IsOriginalShader())
            loaded.OriginalShader();
        loaded.ReplaceShader(info);
    }

    public Transform? getBindPoint(string name) => Loaded is { } loaded ? SceneObjectUtil.GetBindPoint(loaded.SceneObject!, name) : null;

    /// <summary>Whether a drag turns the actor, by a degree a pixel.</summary>
    public void SetDragRotation(bool on)
    {
        RemoveDragStartCallBack(RotationStart);
        RemoveDragCallBack(RotationDelegate);
        if (!on)
            return;
        AddDragStartCallBack(RotationStart);
        AddDragCallBack(RotationDelegate);
    }

    public void RotationStart(SceneObject go, Vector2 position) => startPos = position;

    public void RotationDelegate(SceneObject go, Vector2 delta, Vector2 position)
    {
        if (Loaded is { } loaded)
            SetRotation(loaded.SceneObject!.Transform.LocalEuler.Y - delta.X, 0);
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        if (pendingName.Length > 0)
            ShowPending();
        ApplyLayer();
        PlayPendingAnimation();
    }

    public override void Dispose()
    {
        base.Dispose();
        BrixRoot.Scene.OnLeaveScene -= DisposeActor;
        DisposeActor();
    }

    public virtual void DisposeActor()
    {
        Loaded?.StopAct();
        if (IsSetLayer)
            Loaded?.Layer = LayerDef.Player;
        if (actor is not null)
        {
            actor.OnLoadResource -= OnLoadRes;
            // The scene's own camera draws that layer, and the scene may put the end off.
            actor.Visible = false;
            BrixRoot.Scene.DelEntity(actor);
        }

        (actor, pendingName, OldShader) = (null, "", null);
    }

    internal override void ReturnToScreen()
    {
        base.ReturnToScreen();
        BrixRoot.Scene.OnLeaveScene += DisposeActor;
    }

    protected override void OnInit() => BrixRoot.Scene.OnLeaveScene += DisposeActor;

    /// <summary>The actor has its object.</summary>
    protected virtual void OnLoadRes()
    {
        var loaded = actor!;
        PutInPlace(loaded);
        loaded.Scale = scale;
        ApplyLayer();
        SetRotation(yaw, pitch);
        OnLoadAction?.Invoke();
        // Who has heard of it may want another one already.
        if (actor != loaded)
            return;
        ReplaceShader(cachedInfo);
        ApplyStored();
    }

    /// <summary>Applies what was set before the load.</summary>
    protected virtual void ApplyStored()
    {
        if (m_rotation != Vector3.Zero)
            SetLocalRotation(m_rotation.X, m_rotation.Y, m_rotation.Z);
        if (m_position != Vector3.Zero)
            SetLocalPosition(m_position.X, m_position.Y, m_position.Z);
        if (m_scale != Vector3.Zero)
            SetScale(m_scale.X, m_scale.Y, m_scale.Z);
        if (m_color is { } color)
            SetShaderColor(color.X, color.Y, color.Z);
        if (AnimationPrefix.Length > 0)
            SetAnimationPrefix(AnimationPrefix);
        if (IsScreenVisible)
            PlayPendingAnimation();
        if (shadername.Length > 0)
            SetShader(shadername);
    }

    /// <summary>Puts an actor that has just come where it is seen.</summary>
    protected abstract void PutInPlace(IBrixActorEntity loaded);

    protected void PlayOrStore(string name, bool canPlay)
    {
        if (canPlay && Loaded is { } loaded)
            loaded.PlayAnimation(name, PlayMode.StopSameLayer, backToStand: false);
        else
            m_PlayAnimation = name;
    }

    protected void UseShader(Shader shader)
    {
        foreach (var material in BodyMaterials)
            material.Shader = shader;
    }

    private void ShowPending()
    {
        var name = pendingName;
        if (actor?.Name == name)
        {
            pendingName = "";
            ApplyLayer();
            return;
        }

        DisposeActor();
        if (IsDispose || name.Length == 0)
            return;
        actor = BrixRoot.Scene.AddActor();
        if (AnimationPrefix.Length > 0)
            actor.AnimationPrefix = AnimationPrefix;
        actor.OnLoadResource += OnLoadRes;
        actor.AniCullingType = AnimationCullingType.AlwaysAnimate;
        actor.Name = name;
        actor.Load();
    }

    private void ApplyLayer() => Loaded?.Layer = ScreenLayer.Of(this);

    private void PlayPendingAnimation()
    {
        if (Loaded is not { } loaded || m_PlayAnimation is not { Length: > 0 } name)
            return;
        m_PlayAnimation = "";
        loaded.SceneObject!.Get<ClipPlayer>()?.PlayAutomatically = true;
        PlayAnimation(name);
    }
}
