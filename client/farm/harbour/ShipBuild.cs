using System.Numerics;
using msg;
using Plotmere;
using Stage;

namespace BrixGame;

/// <summary>A vessel of the harbour, and by itself the cargo ship: it sails its paths, smokes, and shows how full it is.</summary>
/// <remarks>Its dock may tell it what to show before its flyer and its effects are there: they take that over when they come.</remarks>
[ForScripts]
public class ShipBuild(ConfBuildingBasics conf) : Building(conf)
{
    /// <summary>The bar over the cargo. It is switched off in the template, which the raid shows too.</summary>
    private const string Gauge = "body01";

    private const string ProgressBone = Gauge + "/body02/bone_huowu01/bone_jingdutiao_position/bone_jingdutiao_scale";
    private const string HitClip = "0710-chuanbo@hit";
    private const float FullBar = 0.6f;

    /// <summary>Seconds for which the deck is washed, and from one time to the next.</summary>
    private const float SprayTime = 10, SprayEvery = 60;

    private readonly List<Vector3> listMovePathPoint = [];
    private ShipBuildHouse? mShipBuidHouse;
    private EShipStageState mEShipStageState = EShipStageState.YES;
    private Transform? transformFinishProgress;
    private ShipFrigateAeroplane? aeroplane;
    private ShipBuildEffect? standEffect, flydEffect, sprayEffect;
    private TweenPath? tweenPath;
    private DeckCargo? deck;
    private float progress;

    /// <summary>The share of the cargo that stands on deck. A ship that is first seen on its way out is full.</summary>
    private float load = 1;

    /// <summary>None until the dock has told.</summary>
    private bool? isUnderWay;

    public ShipFrigateAeroplane? Aeroplane => aeroplane;

    /// <summary>Visitors can touch it too.</summary>
    public override bool IsNeedAddCollider
    {
        get => true;
        set { }
    }

    public virtual bool IsNeedTweenPath => true;

    public virtual ConfShipGoAwayPath? ConfShipPath => ConfShipGoAwayPath.Get((int)SHIP_PATH_SN.Ship_Sn);

    /// <summary>The share of the cargo that is on board.</summary>
    public float FinishProgress
    {
        set
        {
            progress = Math.Clamp(value, 0, 1);

            // A ship that leaves takes its cargo along.
            load = mEShipStageState == EShipStageState.GOING ? load : progress;
            ShowLoad();
        }
    }

    internal bool IsCargoShip => this is not ShipFrigateBuild;

    /// <summary>Whether a flyer stands on its deck.</summary>
    internal virtual bool ShowsFlyer => false;

    private ClipPlayer? Clips => GetComponent<ClipPlayer>();

    public void SetShipBuidHouse(ShipBuildHouse dock) => mShipBuidHouse = dock;

    public void SetEShipStageState(EShipStageState stage) => mEShipStageState = stage;

    public void PlayGoAwayPathAn() => PlayShipPathAn(SHIPING_TYPE.GO_AWAY);

    public void PlayGoBackPathAn() => PlayShipPathAn(SHIPING_TYPE.GO_BACK);

    public void PlayShipPathAn(SHIPING_TYPE type)
    {
        if (!DisplayObj)
            return;

        CheckTweenPath();
        if (ConfShipPath is not { } row || tweenPath is null)
            return;

        var (path, ease, seconds) = type == SHIPING_TYPE.GO_AWAY
            ? (row.goAwayPath, row.goAwayEaseType, row.goAwayTime)
            : (row.goBackPath, row.goBackEaseType, row.goBackTime);
        TablePath.Read(path, listMovePathPoint);
        if (listMovePathPoint.Count == 0)
            return;

        Clips?.CrossFade(ConfBuildingType!.OperationAniName);
        tweenPath.Follow(listMovePathPoint, ease, seconds, EndVoyage);
        foreach (var picture in AnimationImageArray)
            picture.PlayStart();
        ShowEffect(true);
    }

    /// <summary>Comes to rest where it is.</summary>
    public void EndVoyage()
    {
        tweenPath?.Enabled = false;
        foreach (var picture in AnimationImageArray)
            picture.PlayStop();
        ShowEffect(false);
        Clips?.CrossFade(ConfBuildingType!.StandAniName);
    }

    public void ShowEffect(bool underWay)
    {
        isUnderWay = underWay;
        DisplayObj?.Child(Gauge)?.SetActive(!underWay);
        if (SetUpUtils.DisAllPaticle)
        {
            DestroyEffects();
            return;
        }

        standEffect?.Visible = !underWay;
        flydEffect?.Visible = underWay;
        if (sprayEffect is null)
            return;

        if (underWay)
        {
            EndSpraying();
            return;
        }

        ShowSpray();
        TimerMod.SetTimeInterval(ShowSpray, SprayEvery);
    }

    /// <summary>Its flyer has landed.</summary>
    /// <param name="hit">Whether that was a raider who got through.</param>
    public void OnAttackAnimPlayFinish(bool hit)
    {
        if (!IsCargoShip || !hit)
            return;

        Clips?.CrossFade(HitClip);
        Clips?.CrossFadeQueued(ConfBuildingType!.StandAniName);
    }

    public override void ClickBuilding()
    {
        base.ClickBuilding();
        if (mEShipStageState is EShipStageState.YES or EShipStageState.COMEING)
            mShipBuidHouse?.ClickBuilding();
    }

    public override void Dispose()
    {
        // While the model that they hang on is still this vessel's.
        Unrig();
        base.Dispose();
    }

    protected override void OnLoad3DRes(string name, StageObject? thing)
    {
        Unrig();
        base.OnLoad3DRes(name, thing);
        Rig();
    }

    protected override void OnLoad2DRes(string name, StageObject? thing)
    {
        Unrig();
        base.OnLoad2DRes(name, thing);
        Rig();
    }

    private void Rig()
    {
        if (!DisplayObj)
            return;

        // The model may have been in a raid's screen before.
        DisplayObj!.SetLayerDeep(DisplayObj.Layer);
        CheckTweenPath();
        transformFinishProgress = IsCargoShip ? DisplayObj!.Child(ProgressBone)?.Transform : null;
        deck = new DeckCargo(DisplayObj);
        ShowLoad();
        aeroplane = new ShipFrigateAeroplane(this);
        aeroplane.Load();
        if (!SetUpUtils.DisAllPaticle)
        {
            standEffect = LoadEffect(IsCargoShip ? "e_chuanbo_xiuxian_01" : "e_chuanbohuwei_xiuxian_01");
            flydEffect = LoadEffect(IsCargoShip ? "e_chuanbo_fly01" : "e_chuanbohuwei_fly01");
            sprayEffect = IsCargoShip ? LoadEffect("e_chuanbo_xiuxian_02") : null;
        }

        if (isUnderWay is { } underWay)
            ShowEffect(underWay);
    }

    private void Unrig()
    {
        aeroplane?.destroy();
        DestroyEffects();
        tweenPath?.Enabled = false;
        DisplayObj?.Child(Gauge)?.SetActive(false);
        deck?.Show(1, isWatched: false);
        (aeroplane, tweenPath, transformFinishProgress, deck) = (null, null, null, null);
    }

    private void ShowLoad()
    {
        transformFinishProgress?.LocalScale = new Vector3(FullBar * progress, 1, 1);
        deck?.Show(load, isWatched: Visible);
    }

    private void CheckTweenPath()
    {
        if (tweenPath is not null || !IsNeedTweenPath)
            return;

        tweenPath = GetOrAddComponent<TweenPath>();
        tweenPath?.Enabled = false;
    }

    private ShipBuildEffect LoadEffect(string template)
    {
        var effect = new ShipBuildEffect(this) { TemplateName = template };
        effect.Load();
        return effect;
    }

    private void DestroyEffects()
    {
        EndSpraying();
        standEffect?.destroy();
        flydEffect?.destroy();
        sprayEffect?.destroy();
        (standEffect, flydEffect, sprayEffect) = (null, null, null);
    }

    private void ShowSpray()
    {
        if (sprayEffect is null || isUnderWay == true)
            return;

        sprayEffect.Visible = true;
        TimerMod.SetTimeout(HideSpray, SprayTime);
    }

    private void HideSpray() => sprayEffect?.Visible = false;

    private void EndSpraying()
    {
        TimerMod.RemoveTimeaction(ShowSpray);
        TimerMod.RemoveTimeaction(HideSpray);
        HideSpray();
    }
}
