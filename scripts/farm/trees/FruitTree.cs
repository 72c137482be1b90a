/*
 * Turns the phase and the remaining time that the server sends into a tree's look, its bubble and
 * its answer to a tap. Take stores them as a count of harvests and a moment on the real-time
 * clock, and age, ripeness and look are worked out from these two whenever they are asked for.
 * Update swaps the look as time passes. A tap only sends a request or opens an offer; the tree's
 * state stays as it is until Orchard brings the answer.
 */
using System.Numerics;
using msg;

namespace BrixGame;

/// <summary>A fruit tree: it grows, bears a few times, and is felled when it is old.</summary>
public sealed class FruitTree : Building
{
    private const float StarDelay = 0.5f;
    private const float BubbleHeight = 160;

    private static readonly Vector3 crown = new(0, 0.8f, 0);

    private readonly ConfTree kind;
    private readonly ConfTreeType looks;
    private readonly Bubble bubble;
    private int picked;
    private float ripeAt;

    public FruitTree(ConfBuildingBasics conf, DTree? state)
    {
        InitConfData(conf);
        NeedUpdate = true;
        NeedUpdateInNeighbor = true;
        (kind, looks) = (ConfTree.Get(conf.sn)!, ConfTreeType.Get(conf.sn)!);
        bubble = new Bubble(this, this, BubbleHeight, 1);
        // Must come before Look, which reads picked and ripeAt. A null state counts as phase 0
        // with no time left.
        Take(state);
        SetResName(Look());
    }

    /// <summary>
    /// GrowTime has one entry for each harvest: with three, picked runs from 0 to 2 while the tree
    /// bears, and 3 means old. Look and OfferHurry index GrowTime by picked, so they may do so only
    /// while this is false.
    /// </summary>
    private bool IsOld => picked >= kind.GrowTime.Length;

    private float Left => ripeAt - TimeUtil.RealtimeSinceStartup;

    private bool IsRipe => !IsOld && Left <= 0;

    public override void Update()
    {
        // Nothing announces the next stage, so the look is worked out at each update, but OnLoad
        // runs only when it differs.
        if (Look() is var look && look != ResName)
        {
            SetResName(look);
            OnLoad();
        }

        bubble.Show(IsSelf && IsRipe ? Conf!.ExtendedField2 : "");
    }

    public override void ClickBuilding()
    {
        base.ClickBuilding();
        if (IsOld)
            OfferFelling();
        else if (IsRipe)
            Server.Send(new CSTreeMature { SoilId = ObjectId });
        else
            OfferHurry();
    }

    public override void Dispose()
    {
        bubble.Dispose();
        base.Dispose();
    }

    /// <summary>The server has told how it is.</summary>
    public void Take(DTree? state) => (picked, ripeAt) = (state?.Phase ?? 0, TimeUtil.RealtimeSinceStartup + (state?.Time ?? 0) / 1000f);

    public void HandOut(int fruit, int experience)
    {
        SceneItemFlyToUI(kind.HarvesID, fruit, Position + crown, 0, false);
        SceneItemFlyToUI(GameConst.ExpItemSn, experience, Position + crown, StarDelay, false);
    }

    /// <summary>It is a sapling only once; before every harvest it blossoms.</summary>
    private string Look()
    {
        if (IsOld)
            return looks.cating;

        // The share of the present growing time that has passed: with 40 of 100 seconds left it is
        // 0.6, which gives Grow3. The arms are tried from the top, and after a first harvest even
        // a share of 0.1 falls through to Grow3.
        return (1 - Left / kind.GrowTime[picked]) switch
        {
            >= 1 => looks.harvesting,
            >= 0.7f => looks.Grow4,
            < 0.15f when picked == 0 => looks.Grow1,
            < 0.4f when picked == 0 => looks.Grow2,
            _ => looks.Grow3,
        };
    }

    private void OfferFelling() => OfferUI.Show(new Offer
    {
        Place = Position + crown,
        Title = LocaleMod.GetString("OfferBarren"),
        Cost = [(looks.CutTrees, 1)],
        Label = LocaleMod.GetString("OfferFell"),
        Accept = () => Server.Send(new CSTreeClear { SoilId = ObjectId }),
    });

    /// <summary>
    /// ClickBuilding comes here only when the tree is neither old nor ripe, so the index is valid.
    /// Time and price are those of the moment the page opens.
    /// </summary>
    private void OfferHurry() => Events.MainUILogic.ShowAcceleratePage.SafeInvoke(new CommonSpeedUpConfig
    {
        position = SceneStaticData.MainCamera!.WorldToScreen(Position + crown),
        buildId = ObjectId,
        name = Conf!.Name,
        time = Left,
        totalTime = kind.GrowTime[picked],
        diamond = GameUtil.GetAddSpeedspend(Left, kind.GrowTime[picked]),
        ClickDoAction = () => Server.Send(new CSTreeSpeed { SoilId = ObjectId }),
    });
}
