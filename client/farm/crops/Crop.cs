using System.Numerics;
using msg;
using Stage;

namespace BrixGame;

/// <summary>What grows on a plot: its picture, and the clock by which that changes.</summary>
/// <remarks>It changes after each third of its time. The clock is the real one: whoever comes back finds what has grown.</remarks>
[ForScripts]
public partial class Crop : GameBaseEntity
{
    private const string CropResGOName = "CropSceneObject";

    /// <summary>Art is drawn at twice the size at which it is shown.</summary>
    private const float ShownScale = 0.5f;

    /// <summary>How far a picture reaches below the middle of its plot, in its own pixels.</summary>
    private const float FootBelowPlot = 60;

    private const double Never = double.PositiveInfinity;

    private static Material? CropMaterial;

    private readonly Dictionary<string, Material> CropGrowingUpMaterialDic = [];
    private readonly Block parentBlock;
    private readonly DFarm _dFarm;
    private readonly ConfModelType modelType;

    // On the real clock, in seconds: when it is ripe, and when there is next something to do.
    private readonly double RewardTime;
    private double nextChange = Never;

    private TweenPosition? tweenPosAni;
    private Vector3 saveOffsetPosition;

    /// <param name="age">Seconds since the server has sent the record.</param>
    public Crop(DFarm record, Block block, double age = 0)
    {
        (parentBlock, _dFarm) = (block, record);
        GetConfBotany = ConfBotany.Get(record.FarmerId) ?? throw MissingRow(nameof(ConfBotany));
        GetConfItem = ConfItem.Get(record.FarmerId) ?? throw MissingRow(nameof(ConfItem));
        modelType = ConfModelType.Get(GetConfBotany.BotanyModel) ?? throw MissingRow(nameof(ConfModelType));
        if (record.Time > 0)
            RewardTime = Time.RealNow + record.Time / 1000.0 - age;

        UpdateCropState();
        ResName = FromTimeGetModelStr();
        TakeCarrier();
        Direction = GameConst.CameraDirection;
        BuildingResType = BuildingResType.BuildRes2D;
        Load2D();

        InvalidOperationException MissingRow(string table) => new($"{table} does not know the crop {record.FarmerId}.");
    }

    public CropState GetCropState { get; private set; }

    public ConfBotany GetConfBotany { get; }

    public ConfItem GetConfItem { get; }

    public override string ResGoName => CropResGOName;

    public bool CanSowing => GetCropState is CropState.Idle or CropState.Reward;

    public bool IsGrowing => GetCropState is CropState.Sowing or CropState.Seedling or CropState.Growing;

    public bool CanReward => GetCropState == CropState.Mature;

    public int GetCropID() => _dFarm.FarmerId;

    /// <summary>Seconds until it is ripe; negative afterwards.</summary>
    public float GetRewardTime() => (float)(RewardTime - Time.RealNow);

    public float GetTotalGrowTime() => GetConfBotany.GrowTime;

    /// <summary>The diamonds that it takes to have it ripe now.</summary>
    public int GetAddSpeedspend() => GameUtil.GetAddSpeedspend(GetRewardTime(), GetTotalGrowTime());

    /// <summary>One frame.</summary>
    public void Update()
    {
        if (Time.RealNow < nextChange)
            return;

        if (GetCropState == CropState.Reward)
        {
            RewardStateShowEnd();
            return;
        }

        UpdateCropState();
        ReLoadmodel();
    }

    /// <summary>Shows it ripe, as soon as the player has paid for that.</summary>
    public void SetMatureStateFake() => Hold(CropState.Mature);

    public void AddSelectEffect() => SetQueue(3001);

    public void ClearSelectEffect() => SetQueue(3000);

    /// <summary>Shows it, or hides it while its plot is moved.</summary>
    /// <remarks>An object that is switched off counts as free, and the next crop would take it.</remarks>
    public void SetActive(bool active) => SpriteRenderer?.Enabled = active;

    /// <summary>Follows its plot.</summary>
    public void UpdatePosition() => Position = parentBlock.FakePosition + saveOffsetPosition;

    public void PlayTweenAni(CropTweenAniType kind)
    {
        var (offset, curve, seconds) = kind switch
        {
            CropTweenAniType.Reward => (1, AnimationCurveUtil.Spring, 0.7f),
            CropTweenAniType.DragEnd => (GameConst.DragEndCropOffsetYValue, AnimationCurveUtil.Line, 0.1f),
            _ => (0, null, 0),
        };
        if (curve is null || !tweenPosAni)
            return;

        (tweenPosAni!.from, tweenPosAni.to) = (Position + new Vector3(0, offset, 0), Position);
        (tweenPosAni.animationCurve, tweenPosAni.duration) = (curve, seconds);
        tweenPosAni.ResetToBeginning();
        tweenPosAni.PlayForward();
    }

    public void StopTweenAni()
    {
        if (tweenPosAni)
            tweenPosAni!.Enabled = false;
    }

    public override void Dispose()
    {
        StopTweenAni();
        base.Dispose();
        tweenPosAni = null;
    }

    protected override void OnLoad2DRes(string name, StageObject? thing)
    {
        // A picture that lies in no sheet comes as a texture.
        var sprite = thing as Sprite ?? (thing is Texture texture ? new Sprite(texture, name) : null);
        ShowSprite(name, sprite);
        if (sprite is null)
            return;

        if (GetCropState == CropState.Mature)
        {
            SpriteRenderer!.SharedMaterial = LeavesOf(name, sprite);
            parentBlock.PlayRewardEffect();
        }
        else
        {
            SpriteRenderer!.SharedMaterial = CropMaterial;
        }

        Scale = new Vector3(ShownScale);
        saveOffsetPosition = new Vector3(0, (sprite.Area.Height / 2 - FootBelowPlot) / sprite.PixelsPerUnit * ShownScale, -0.01f);
        UpdatePosition();
        AddCollider();
        if (GetCropState == CropState.Reward)
            PlayTweenAni(CropTweenAniType.Reward);
    }

    /// <summary>Whoever touches what grows on a plot means the plot.</summary>
    protected override void AddCollider()
    {
        DisplayObj!.GetOrAdd<BoxCollider>().Size = parentBlock.IsNeedAddCollider ? new Vector3(SpriteRenderer!.Sprite!.Size, 0) : Vector3.Zero;
        parentBlock.SetControllerExt(DisplayObj);
    }

    private void TakeCarrier()
    {
        CropMaterial ??= SceneLooks.Make("Sprites/Default");
        var cache = DisplayObjCacheMgr.Instance;
        if (cache.GetAsset(CropResGOName) is { } known)
        {
            (DisplayObj, SpriteRenderer, tweenPosAni) = (known, known.Get<SpriteRenderer>(), known.Get<TweenPosition>());
        }
        else
        {
            DisplayObj = new SceneObject(CropResGOName, cache.mBuildingContainer) { Layer = LayerDef.Number(GameConst.SpriteBuildingLayer) };
            SpriteRenderer = DisplayObj.Add<SpriteRenderer>();
            tweenPosAni = DisplayObj.Add<TweenPosition>();
            tweenPosAni.worldSpace = true;
        }

        tweenPosAni!.Enabled = false;
        SpriteRenderer!.Enabled = true;
        DisplayObj.SetActive(true);
    }

    /// <summary>The picture of each stage.</summary>
    private string FromTimeGetModelStr() => GetCropState switch
    {
        CropState.Sowing => modelType.Grow1,
        CropState.Seedling => modelType.Grow2,
        CropState.Growing => modelType.Grow3,
        CropState.Mature => modelType.Grow4,
        CropState.Reward => modelType.Grow5,
        _ => "",
    };

    /// <summary>Finds out how far it has come, and when that will change.</summary>
    private void UpdateCropState()
    {
        var third = GetConfBotany.GrowTime / 3.0;
        var left = RewardTime - Time.RealNow;
        if (left <= 0)
        {
            (GetCropState, nextChange) = (CropState.Mature, Never);
            if (_dFarm.Time > 0)
                Events.Reward.RewardingCropMature.SafeInvoke(parentBlock);
            return;
        }

        (GetCropState, var later) = left <= third ? (CropState.Growing, 0) : left <= 2 * third ? (CropState.Seedling, third) : (CropState.Sowing, 2 * third);
        nextChange = RewardTime - later;
    }

    /// <summary>Stays in a state until it is told otherwise.</summary>
    private void Hold(CropState state)
    {
        (GetCropState, nextChange) = (state, Never);
        ReLoadmodel();
    }

    /// <summary>Shows the picture of the present stage, unless it is shown already.</summary>
    private void ReLoadmodel()
    {
        var name = FromTimeGetModelStr();
        if (name.Length == 0 || name == ResName)
            return;

        StopTweenAni();
        ResName = name;
        Load2D();
    }

    /// <summary>Leaves that move in the wind, each plot's in its own time.</summary>
    private Material LeavesOf(string name, Sprite sprite)
    {
        if (!CropGrowingUpMaterialDic.TryGetValue(name, out var leaves))
        {
            CropGrowingUpMaterialDic[name] = leaves = SceneLooks.Make("Sprites/DefaultLeaf");
            leaves.Set("random", Random.Shared.NextSingle() * 10);
            leaves.Set("_UvRect", sprite.Uv);
        }

        return leaves;
    }

    private void SetQueue(int queue) => SpriteRenderer?.Material?.Queue = queue;
}
