using System.Numerics;
using BrixEngine;
using Plotmere;

namespace BrixGame;

/// <content>A building is moved: lifted by a long press, snapped from cell to cell, and dropped.</content>
public partial class Building
{
    /// <summary>The ring around the finger starts that many seconds after the press.</summary>
    private const float ProgressLead = 0.2f;

    /// <summary>Seconds that a building blinks that is tapped, or cannot be moved.</summary>
    private const float ShortBlink = 0.2f;

    /// <summary>In front of everything else on the map.</summary>
    private const float LiftedDepth = -15;

    private DecorationUIConfig? mDecorationUIConfig;
    private Vector3 OldPositionCache;
    private Vector3 OnDragRealPostion;

    /// <summary>Called when the player begins to drag it.</summary>
    public Action<Building>? OnBuildingLongTap;

    private bool IsFixed => Conf?.Fixed ?? false;

    private bool HasPopup => Conf is { Storage: true } or { Rotate: true };

    /// <summary>A finger rests on it: shows how long it must stay.</summary>
    public void OnTouchDown()
    {
        if (!IsSelf || IsFixed)
            return;

        var point = ScreenPoint(Position);
        Events.MainUILogic.ShowLongTapProgress.SafeInvoke(new Vector2(point.X, point.Y), GameConst.LongTapTime - ProgressLead);
    }

    public void OnTouchDowninterrupt()
    {
        if (!IsFixed)
            Events.MainUILogic.HideLongTapProgress.SafeInvoke();
    }

    /// <summary>The finger has stayed long enough.</summary>
    public virtual void LongTapBuilding()
    {
        if (!IsSelf)
            return;

        if (IsFixed)
        {
            Events.UITips.ShowTextTipsinCenter.SafeInvoke(LocaleMod.GetString("FixBuildLongClickTips"));
            AddSelectEffect();
            StopBlinkingSoon();
            return;
        }

        Events.MainUILogic.HideLongTapProgress.SafeInvoke();
        if (HasPopup)
        {
            mDecorationUIConfig ??= new DecorationUIConfig { CanStorage = Conf!.Storage, CanRotate = Conf.Rotate };
            (mDecorationUIConfig.BindTranform, mDecorationUIConfig.BuildId) = (DisplayObj?.Transform, ObjectId);
            mDecorationUIConfig.Position = PopupPoint();
            Functions.UI.ShowUI("UI-zhuangshi", mDecorationUIConfig);
        }

        LongTapBuildingSetData();
    }

    /// <summary>Lifts it.</summary>
    public void LongTapBuildingSetData()
    {
        // It must not stand in its own way.
        if (ObjectId != 0)
            ClearTMXData();

        PreDragInitInfo();
        SelectBuilding.LongClickBuilding(this);
        if (IsCommonBuilding)
            SetBuildingSelecting(this);
        BlinkStateEffect();
        CanBuildStateEffect();
        OnBuildingLongTap?.Invoke(this);
    }

    public void LongTapBuildingStart()
    {
        if (IsSelf)
            OnDragRealPostion = Vector3.Zero;
    }

    /// <summary>Remembers the way back.</summary>
    public void PreDragInitInfo() => (OnDragRealPostion, OldPositionCache) = (Vector3.Zero, Position);

    /// <summary>The finger has moved.</summary>
    /// <param name="offset">How far the map would go with it: the building goes the other way.</param>
    public void OnLongTapDrag(Vector3 offset)
    {
        OnDragRealPostion -= offset;
        var target = OldPositionCache + OnDragRealPostion;
        if (SnapTo(target) && HasPopup)
            Events.ZhuangShiLogic.SynchronizePosition.SafeInvoke(PopupPoint());
        CheckBuildISInSceneBorder(target);
    }

    /// <summary>A building that comes out of a screen follows the finger.</summary>
    /// <returns>Whether the finger is near the screen's edge.</returns>
    public bool UIScreenDrag(Vector2 screenPoint)
    {
        var under = BrixRoot.BrixCamera.Camera.ScreenRay(screenPoint).Origin with { Z = 0 };
        SnapTo(under);
        return CheckBuildISInSceneBorder(under);
    }

    /// <summary>Whether it may stand where it is.</summary>
    public bool CheckBuildValidity()
    {
        var anchor = AnchorCell();
        return TiledMod.GetInstance().PosCanBuild(anchor.X, anchor.Y, Footprint);
    }

    /// <summary>Shows whether it may stand where it is.</summary>
    public void CheckBuildState()
    {
        if (CheckBuildValidity())
            CanBuildStateEffect();
        else
            CannotBuildEffect();
    }

    /// <summary>Moves the view while a place lies near the screen's edge: the nearer, the faster.</summary>
    public bool CheckBuildISInSceneBorder(Vector3 worldPoint) => ScreenEdge.Scroll(worldPoint);

    /// <summary>The finger lets go.</summary>
    public virtual void OnLongTapDragEnd()
    {
        Events.Game.StopMoveUniformSpeed.SafeInvoke();
        if (!IsSelf)
            return;

        if (ObjectId != 0)
            Drop();
        OnLoadResAction -= WaitBuildingLoadEnd;
        if (IsCommonBuilding)
            CancleBuildingSelecting();
        RevertBlinkEffect();
    }

    private static Vector3 ScreenPoint(Vector3 worldPoint) => SceneStaticData.MainCamera?.WorldToScreen(worldPoint) ?? Vector3.Zero;

    private Vector3 PopupPoint() => ScreenPoint(Position + new Vector3(0, ColliderHeight * 0.6f, 0));

    /// <summary>Moves it to the nearest cell, and tells whether that is another one.</summary>
    private bool SnapTo(Vector3 target)
    {
        var last = Position;
        var snapped = TiledMod.GetInstance().CorrectionWorldPos(target.X, target.Y, CellsWide, CellsHigh);
        SetPosition(snapped with { Z = LiftedDepth });
        if (snapped.X == last.X && snapped.Y == last.Y)
            return false;

        CheckBuildState();
        return true;
    }

    private void Drop()
    {
        if (CheckBuildValidity())
        {
            var anchor = AnchorCell();
            Events.Building.BuildingDrag.SafeInvoke(ObjectId, anchor.X, anchor.Y);
            return;
        }

        Position = OldPositionCache;
        AddTMXData();
        GameSoundMod.AddSound("scene_sound_fail.wav");
        Events.UITips.ShowTextTipsinCenter.SafeInvoke(LocaleMod.GetString("weizhibuhefa"));
    }
}
