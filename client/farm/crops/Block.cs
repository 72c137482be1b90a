using System.Numerics;
using msg;
using Plotmere;
using Stage;
using MathUtil = Utils.MathUtil;

namespace BrixGame;

/// <summary>A plot of the farm with what grows on it. A tap asks for what it needs; strokes of seeds and sickle find it.</summary>
[ForScripts]
public partial class Block : Building
{
    /// <summary>Plots lie below everything that stands on the farm.</summary>
    private const float Depth = -1;

    /// <summary>How much smaller than its cell a plot is for strokes, at each corner.</summary>
    private const float Inset = 0.1f;

    private const string EmptyPlotSound = "scene_sound_land.wav";
    private const string PlantSound = "scene_sound_plant _01.wav";
    private const string RipeEffect = "e_up_01";

    private static readonly Vector3 inFrontOfCrop = new(0, 0, 0.02f);

    // Left, top, right and bottom corner; none before the plot was placed.
    private Vector2[]? PointArray;
    private Crop? _mCrop;
    private FarmParticle? _RewardEffect;

    // A crop that came before the plot was shown, and when that was.
    private DFarm? _cacheDfarmData;
    private double cachedAt;

    public Block(ConfBuildingBasics conf, bool isSelf)
        : base(conf)
    {
        IsSelf = isSelf;
        NeedSaveOriginal = true;
    }

    /// <summary>Whether the player has paid for a crop that the server has not made ripe yet.</summary>
    public bool FakeCreateIng { get; set; }

    /// <summary>Its place with the depth of things that stand there: the crop's.</summary>
    public Vector3 FakePosition { get; private set; }

    public override float ColliderOffsetY => 0;

    public override bool IsCommonBuilding
    {
        get => false;
        set { }
    }

    public bool CanSowing => StealInfo is null && _mCrop is null or { CanSowing: true };

    public bool CanReward => StealInfo is null && _mCrop is { CanReward: true };

    public bool CanSpeed => _mCrop is { IsGrowing: true };

    /// <summary>The serial number of its crop; -1 without one.</summary>
    public int GetCropID() => _mCrop?.GetCropID() ?? -1;

    /// <summary>Gives a place the depth at which plots lie.</summary>
    public static Vector3 FakeResetZOrder(Vector3 pos) => pos with { Z = Depth };

    /// <summary>Shows the crop of a record; crop 0 clears the plot.</summary>
    public void CreateCrop(DFarm record)
    {
        if (DisplayObj)
        {
            CreateCrop(record, 0);
            return;
        }

        (_cacheDfarmData, cachedAt) = (record.FarmerId == 0 ? null : record, Time.RealNow);
    }

    /// <summary>One frame for its crop.</summary>
    public void UpdateCropState() => _mCrop?.Update();

    /// <summary>The player harvests; the server has not answered yet.</summary>
    public void RewardCropFake(DFarm? record = null)
    {
        _cacheDfarmData = null;
        _mCrop?.SetRewardStateFake();
    }

    /// <summary>The server has agreed to the harvest.</summary>
    public void RewardCropReal(SCSoilPlantMatureResult result)
    {
        _cacheDfarmData = null;
        _mCrop?.SetRewardState(result);
        _RewardEffect?.DisActive();
    }

    /// <summary>The server has refused the harvest.</summary>
    public void RewardErrorRevert()
    {
        _mCrop?.RewardErrorRevert();
        if (CanSpeed)
            EndRewardEffect();
    }

    /// <summary>The player has paid to have the crop ripe now.</summary>
    public void SetMatureStateFake()
    {
        _cacheDfarmData = null;
        FakeCreateIng = true;
        _mCrop?.SetMatureStateFake();
    }

    public void ClearCrop()
    {
        _cacheDfarmData = null;
        var crop = _mCrop;
        _mCrop = null;
        crop?.Dispose();
        EndRewardEffect();
    }

    /// <summary>Whether a stroke from one point of the map to another meets the plot.</summary>
    public bool CheckDragOper(Vector3 start, Vector3 end)
    {
        if (PointArray is not { } corners)
            return false;

        var (from, to) = (new Vector2(start.X, start.Y), new Vector2(end.X, end.Y));
        var (low, high) = (Vector2.Min(from, to), Vector2.Max(from, to));
        // Most plots are far from the stroke.
        if (high.X < corners[0].X || low.X > corners[2].X || high.Y < corners[3].Y || low.Y > corners[1].Y)
            return false;

        if (Covers(from) || Covers(to))
            return true;

        for (var i = 0; i < corners.Length; i++)
        {
            if (MathUtil.LineIntersect(from, to, corners[i], corners[(i + 1) % corners.Length]))
                return true;
        }

        return false;
    }

    /// <summary>Lets the ripe crop glitter.</summary>
    public void PlayRewardEffect()
    {
        if (SetUpUtils.DisAllPaticle)
            return;

        if (_RewardEffect is not null)
        {
            _RewardEffect.RestInfo();
            return;
        }

        _RewardEffect = new FarmParticle(RipeEffect, DisplayObj?.Transform);
        _RewardEffect.LoadEndAction += RaiseEffect;
        _RewardEffect.Load();
    }

    public override void ClickBuilding()
    {
        if (!IsSelf)
            return;

        if (StealInfo is not null)
        {
            StopBlinkingSoon();
            ClickHeadAct();
            return;
        }

        _mCrop?.PlayTweenAni(CropTweenAniType.Click);
        if (CanSowing)
        {
            GameSoundMod.AddSound(EmptyPlotSound);
            Events.Sowing.EntrySowingMod.SafeInvoke(this);
            return;
        }

        GameSoundMod.AddSound(PlantSound);
        if (CanSpeed)
        {
            Events.AcceleratePage.EntryAccPageMod.SafeInvoke(this);
            ShowAcceleratePage();
        }
        else
        {
            Events.Reward.EntryRewardMod.SafeInvoke(this);
        }
    }

    /// <summary>Offers to have the crop ripe at once.</summary>
    public void ShowAcceleratePage()
    {
        if (_mCrop is null)
            return;

        Events.MainUILogic.ShowAcceleratePage.SafeInvoke(new CommonSpeedUpConfig
        {
            position = SceneStaticData.MainCamera?.WorldToScreen(Position) ?? Vector3.Zero,
            buildId = ObjectId,
            name = _mCrop.GetConfItem.name,
            time = _mCrop.GetRewardTime(),
            totalTime = _mCrop.GetTotalGrowTime(),
            diamond = _mCrop.GetAddSpeedspend(),
        });
    }

    public override void SetPosition(int x, int y)
    {
        base.SetPosition(x, y);
        LieDown(Position);
    }

    public override void LongTapBuilding()
    {
        base.LongTapBuilding();
        // Not every plot can be lifted: those of others stay where they are.
        if (SelectBuilding.IsLongTaping && SelectBuilding.IsLockBuilding(this))
            _mCrop?.SetActive(false);
    }

    public override void OnLongTapDragEnd()
    {
        base.OnLongTapDragEnd();
        LieDown(ResetZOrder(Position));
        _mCrop?.SetActive(true);
    }

    public override void AddSelectEffect()
    {
        if (materialState == MaterialState.Select)
            return;

        base.AddSelectEffect();
        _mCrop?.AddSelectEffect();
    }

    public override void ClearSelectEffect()
    {
        if (materialState == MaterialState.Normal)
            return;

        base.ClearSelectEffect();
        _mCrop?.ClearSelectEffect();
    }

    public override void Dispose()
    {
        ClearCrop();
        DisposeExpModel();
        ReleaseHeadUI_block();
        base.Dispose();
    }

    protected override void OnSetPostion()
    {
        base.OnSetPostion();
        InitMathData();
        _mCrop?.UpdatePosition();
    }

    protected override void OnLoad2DRes(string name, StageObject? thing)
    {
        base.OnLoad2DRes(name, thing);
        ShowWhatCameBefore();
    }

    protected override void OnLoad3DRes(string name, StageObject? thing)
    {
        base.OnLoad3DRes(name, thing);
        ShowWhatCameBefore();
    }

    private void ShowWhatCameBefore()
    {
        if (_cacheDfarmData is { } record && DisplayObj)
            CreateCrop(record, Time.RealNow - cachedAt);
        ShowUIBlock();
    }

    private void CreateCrop(DFarm record, double age)
    {
        _mCrop?.FinishReward();
        ClearCrop();
        if (record.FarmerId != 0)
            _mCrop = new Crop(record, this, age);
    }

    private void LieDown(Vector3 place)
    {
        FakePosition = place;
        Position = FakeResetZOrder(place);
        OnSetPostion();
        RaiseEffect();
    }

    private void EndRewardEffect()
    {
        _RewardEffect?.Dispose();
        _RewardEffect = null;
    }

    /// <summary>The effect goes with the plot, but is seen before the crop.</summary>
    private void RaiseEffect() => _RewardEffect?.Position = FakePosition - inFrontOfCrop;

    private void InitMathData()
    {
        var (x, y) = (Position.X, Position.Y);
        var (across, up) = (TiledConfig.CHIP_Width_WorldHalf - Inset, TiledConfig.CHIP_Height_WorldHalf - Inset);
        PointArray = [new(x - across, y), new(x, y + up), new(x + across, y), new(x, y - up)];
    }

    private bool Covers(Vector2 point)
    {
        var size = PointArray![2] - PointArray[3];
        var away = Vector2.Abs(point - new Vector2(Position.X, Position.Y));
        return away.X / size.X + away.Y / size.Y < 1;
    }
}
