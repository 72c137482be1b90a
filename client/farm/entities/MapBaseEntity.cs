using System.Numerics;
using System.Runtime.CompilerServices;
using Stage;

namespace BrixGame;

/// <summary>Whatever stands on the farm's map and can be touched: it has a size, a box for the finger and the server's id.</summary>
[ForScripts]
public abstract class MapBaseEntity : GameBaseEntity
{
    public const string ControllerKey = "MapBaseEntity_CONTROLLER";

    /// <summary>The share of a model's height that answers to the finger.</summary>
    private const float TouchableHeight = 0.6f;

    protected BuildingHeadUICountChg? headUI;

    /// <summary>The size in cells.</summary>
    public abstract float Width { get; }

    public abstract float Height { get; }

    /// <summary>The size of the picture in world units.</summary>
    public abstract float ColliderWidth { get; }

    public abstract float ColliderHeight { get; }

    public virtual float ColliderOffsetY => 0;

    /// <summary>How a model is turned, in degrees.</summary>
    public virtual Vector3 OffsetDirection => Vector3.Zero;

    /// <summary>The id that the game server knows it by.</summary>
    public virtual long ObjectId { get; set; }

    /// <summary>Whether a finger can touch it.</summary>
    public virtual bool IsNeedAddCollider { get; set; } = true;

    /// <summary>Whether somebody waits to be told when it is shown.</summary>
    public bool IsWaitLoadEnd { get; set; }

    public virtual string MultiHeadUITemplateName => "Head-BuildingHeadOnlyImage";

    public virtual Type MultiHeadUIType => typeof(BuildingHeadUICountChg);

    public virtual string HeadUITemplateName => "Head-BuildingHeadOnlyImage";

    public virtual Type HeadUIType => typeof(BuildingHeadUICountChg);

    /// <summary>Finger on it and off again.</summary>
    public virtual void ClickBuilding()
    {
    }

    /// <summary>Gives a place the depth that lets it stand before what is higher on the screen.</summary>
    public virtual Vector3 ResetZOrder(Vector3 pos) => pos with { Z = pos.Y / GameConst.MapSize * 5 - 1 };

    /// <summary>Shows a gain above it. Any number of them may be shown at the same time.</summary>
    public virtual void ShowMultiUI(string ResName, string count)
    {
        if (Functions.UI.GetHeadUI.SafeInvoke(MultiHeadUIType) is BuildingHeadUICountChg free)
            ShowMultiUI(free, ResName, count);
        else
            LoadHeadUI(MultiHeadUITemplateName, widget => ShowMultiUI(widget, ResName, count));
    }

    public virtual void SetMultiHeadUIInfo(BuildingHeadUICountChg uiCom, string Icon, string count)
    {
        uiCom.SetShowInfo(Icon, count);
        uiCom.SetReleaseSelf(OwnerOfGains);
        uiCom.Visible = true;
        uiCom.PlayTween();
    }

    /// <summary>Shows its own widget above it.</summary>
    public virtual void ShowUI()
    {
        if (headUI is not null)
        {
            SetHeadUIInfo(needManage: false);
            return;
        }

        headUI = Functions.UI.GetHeadUI.SafeInvoke(HeadUIType) as BuildingHeadUICountChg;
        if (headUI is not null)
            SetHeadUIInfo(needManage: true);
        else
            DisplayObjCacheMgr.Instance.GetOrLoadAsset(HeadUITemplateName, MakeHeadUI);
    }

    public virtual void ReleaseHeadUI()
    {
        if (headUI is not { } widget)
            return;

        // Its next user is somebody else.
        headUI = null;
        widget.SetPlayEndAction(null);
        Functions.UI.FreeHeadUIComponent.SafeInvoke(ObjectId, widget);
    }

    /// <summary>Plays its own widget.</summary>
    /// <param name="needManage">Whether the widget is new here.</param>
    public virtual void SetHeadUIInfo(bool needManage)
    {
        if (headUI is null)
            return;

        if (needManage)
            Manage(headUI, ObjectId, HeadUIType, staysInPlace: false);
        headUI.PlayTween();
        headUI.SetPlayEndAction(ReleaseHeadUI);
    }

    public override void Dispose()
    {
        ReleaseHeadUI();
        base.Dispose();
    }

    protected virtual void MakeHeadUI(string resname, StageObject? obj)
    {
        // It may have been asked for twice while it was loading.
        if (headUI is not null)
        {
            DisplayObjCacheMgr.Instance.ReleaseAsset(resname, obj);
            return;
        }

        headUI = MakeWidget(resname, obj);
        SetHeadUIInfo(needManage: true);
    }

    /// <summary>Lets a picked object lead back to this thing.</summary>
    protected virtual void SetControllerExt()
    {
    }

    protected override void OnLoad3DRes(string name, StageObject? thing)
    {
        base.OnLoad3DRes(name, thing);
        if (DisplayObj)
            AddCollider();
        TellLoadEnd();
    }

    protected override void AddCollider()
    {
        base.AddCollider();
        var collider = DisplayObj!.GetOrAdd<BoxCollider>();
        var scale = Scale;
        collider.Center = ColliderOffsetY != 0 ? new Vector3(0, ColliderOffsetY + ColliderHeight * 0.5f * TouchableHeight / scale.Z, 0) : Vector3.Zero;
        collider.Size = IsNeedAddCollider ? new Vector3(ColliderWidth / scale.X, ColliderHeight / scale.Y * TouchableHeight, 0) : Vector3.Zero;
        collider.Enabled = true;
        SetControllerExt();
    }

    /// <summary>Hangs a lasting mark over it. It shrinks with the farm, or it would cover the marks beside it.</summary>
    private protected void ManageMark(GameUIComponent mark, Type type, bool canRayCast = false) => Functions.UI.ManageHeadUI.SafeInvoke(new HeadUIConfig
    {
        ActorID = ObjectId,
        BindPoint = DisplayObj?.Transform,
        TemplateType = type,
        UiCommpoent = mark,
        isCheckScale = true,
        HeadLayer = HeadLayer.Low,
        canRayCast = canRayCast,
    });

    private protected void TellLoadEnd()
    {
        if (IsWaitLoadEnd)
            Events.Game.BuildingLoadEnd.SafeInvoke();
        IsWaitLoadEnd = false;
    }

    /// <summary>Gains belong to the thing itself: its own widget is registered under the server's id.</summary>
    private long OwnerOfGains => RuntimeHelpers.GetHashCode(this);

    private void ShowMultiUI(BuildingHeadUICountChg widget, string icon, string count)
    {
        Manage(widget, OwnerOfGains, MultiHeadUIType, staysInPlace: true);
        SetMultiHeadUIInfo(widget, icon, count);
    }

    private void LoadHeadUI(string template, Action<BuildingHeadUICountChg> use) => DisplayObjCacheMgr.Instance.GetOrLoadAsset(template, (name, thing) =>
    {
        if (MakeWidget(name, thing) is { } widget)
            use(widget);
    });

    /// <summary>None when the thing has gone while the widget was loading.</summary>
    private BuildingHeadUICountChg? MakeWidget(string name, StageObject? thing)
    {
        if (DisplayObj && thing is SceneObject widget)
            return GameUIComponent.Make<BuildingHeadUICountChg>(widget, null, null);

        DisplayObjCacheMgr.Instance.ReleaseAsset(name, thing);
        return null;
    }

    private void Manage(BuildingHeadUICountChg widget, long owner, Type type, bool staysInPlace) => Functions.UI.ManageHeadUI.SafeInvoke(new HeadUIConfig
    {
        ActorID = owner,
        BindPoint = DisplayObj?.Transform,
        TemplateType = type,
        UiCommpoent = widget,
        DontUpdatePos = staysInPlace,
        HeadLayer = HeadLayer.Height,
    });
}
