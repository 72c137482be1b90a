using System.Numerics;
using Plotmere;
using Stage;

namespace BrixGame;

/// <content>What shows a building: a sprite on an object out of a pool, or a model.</content>
public partial class Building
{
    /// <summary>The key under which a picked object holds its building.</summary>
    public const string Building_ControllerKey = "Building_CONTROLLER";

    private const float PixelsPerUnit = 100;

    private ClipPlayer? mAnimation;
    private float mColliderOffsetY;

    /// <summary>Called with the building whenever it has loaded.</summary>
    public Action<Building>? OnLoadResAction;

    public override string ResGoName => "BuildingSpriteRender";

    public override float ColliderOffsetY => mColliderOffsetY;

    /// <summary>Whether its picture is shown at its full size. Others are drawn twice as large as they are shown.</summary>
    public bool Lessen { get; set; }

    /// <summary>Whether it is shown mirrored.</summary>
    public bool Rotate { get; set; }

    /// <summary>The object with the sprite, below the one that stands on the building's place.</summary>
    public SceneObject? ChildSpriteObj { get; private set; }

    /// <summary>The pictures that move on a model.</summary>
    public AnimationImage[] AnimationImageArray { get; private set; } = [];

    private float DisplayScale => Lessen ? 1 : 0.5f;

    /// <summary>From the middle of the footprint down to where the picture stands, in pixels.</summary>
    private float FootBelowMiddle
    {
        get
        {
            var longSide = Math.Max(CellsWide, CellsHigh);
            return CellsWide % 2 != CellsHigh % 2
                ? ((longSide - 1) * 0.25f + 1) * (TiledConfig.CHIP_Height >> 1)
                : longSide * 0.5f * TiledConfig.CHIP_Height;
        }
    }

    /// <summary>The building that a picked object belongs to.</summary>
    public static Building? GetBuildingByObject(SceneObject? obj) => obj?.Get<ControllerExt>()?.getParam(Building_ControllerKey) as Building;

    /// <summary>Mirrors it, or turns it back.</summary>
    public void RefreshDir(bool dir)
    {
        Rotate = dir;
        if (DisplayObj)
            Scale = Scale with { X = dir ? -MathF.Abs(Scale.X) : MathF.Abs(Scale.X) };
    }

    public virtual void PlayStandAnimation()
    {
        if (ConfBuildingType is { StandAniName.Length: > 0 } type)
            mAnimation?.Play(type.StandAniName);
    }

    public void Set2dSpriteControllerExt() => SetControllerExt(ChildSpriteObj);

    protected override void OnLoad2DRes(string name, StageObject? thing)
    {
        if (DisplayObj && name != ResName)
        {
            DisplayObjCacheMgr.Instance.ReleaseAsset(name, thing);
            return;
        }

        if (!DisplayObj)
            TakeCarrier();

        var sprite = thing as Sprite;
        ShowSprite(name, sprite);
        var height = (int)((int)(sprite?.Area.Height ?? 0) * DisplayScale);
        Scale = new Vector3(Rotate ? -1 : 1, 1, 1);
        // Set anew, it reaches the carrier, which may have come only now.
        var place = Position;
        Position = place;
        Direction = Vector3.Zero;
        var picture = ChildSpriteObj!.Transform;
        picture.LocalScale = new Vector3(DisplayScale);
        picture.LocalPosition = new Vector3(0, ((height >> 1) - FootBelowMiddle) / PixelsPerUnit, 0);
        picture.Euler = GameConst.CameraDirection;

        base.OnLoad2DRes(name, thing);
        DisplayObj!.Name = Conf?.Name ?? "";
        Add2DCollider();
        TellLoadEnd();
        EndLoading();
    }

    protected override void OnLoad3DRes(string name, StageObject? thing)
    {
        Scale = new Vector3(Rotate ? -DisplayScale : DisplayScale, DisplayScale, DisplayScale);
        mColliderOffsetY = -FootBelowMiddle / DisplayScale / PixelsPerUnit;
        LeaveLooks();
        base.OnLoad3DRes(name, thing);
        if (!DisplayObj)
            return;

        Direction = OffsetDirection;
        mAnimation = GetComponent<ClipPlayer>();
        PlayStandAnimation();
        DisplayObj!.Layer = LayerDef.Number(GameConst.ModelBuildingLayer);
        EndLoading();

        AnimationImageArray = [.. DisplayObj.GetAllInChildren<AnimationImage>(includeInactive: true)];
        foreach (var animation in AnimationImageArray)
        {
            animation.LoadAllResource();
            animation.LoadEndIsPlay = false;
        }
    }

    protected override void SetControllerExt() => SetControllerExt(DisplayObj);

    /// <summary>Lets an object lead a finger to this building.</summary>
    internal void SetControllerExt(SceneObject? target)
    {
        var controller = target!.GetOrAdd<ControllerExt>();
        controller.Clear();
        controller.addParam(Building_ControllerKey, this);
    }

    /// <summary>Takes an object with a sprite below it, one that was used before if there is any.</summary>
    private void TakeCarrier()
    {
        var cache = DisplayObjCacheMgr.Instance;
        DisplayObj = cache.GetAsset(ResGoName);
        if (DisplayObj)
        {
            ChildSpriteObj = DisplayObj!.Transform.Child(0).SceneObject;
            SpriteRenderer = ChildSpriteObj.Get<SpriteRenderer>();
        }
        else
        {
            DisplayObj = new SceneObject(ResGoName, cache.mBuildingContainer) { Layer = LayerDef.Number(GameConst.ModelBuildingLayer) };
            ChildSpriteObj = new SceneObject("sprite", DisplayObj) { Layer = LayerDef.Number(GameConst.SpriteBuildingLayer) };
            SpriteRenderer = ChildSpriteObj.Add<SpriteRenderer>();
            SpriteRenderer.SharedMaterial = SpriteMaterial;
        }

        DisplayObj!.SetActive(true);
    }

    /// <summary>The whole picture answers to the finger. Where several lie one behind the other, the one that is seen there does.</summary>
    private void Add2DCollider()
    {
        var collider = ChildSpriteObj!.GetOrAdd<BoxCollider>();
        collider.Center = Vector3.Zero;
        collider.Size = IsNeedAddCollider ? new Vector3(ColliderWidth, ColliderHeight, 0) / DisplayScale : Vector3.Zero;
        collider.Enabled = true;
        Set2dSpriteControllerExt();
    }

    private void EndLoading()
    {
        ShowLook();
        OnLoadResAction?.Invoke(this);
    }
}
