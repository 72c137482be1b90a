using System.Numerics;
using msg;
using Stage;

namespace BrixGame;

/// <content>
/// The harvest: what was grown lies on the plot as soon as the player asks for it. When the server has agreed, it is
/// shown for a moment and then flies to the player's stores.
/// </content>
public partial class Crop
{
    private const double RewardCropShowTime = 2;
    private const float ExpDelay = 0.5f;
    private const float ExtraDelay = 1.5f;
    private const float LeavesTime = 5;
    private const string Leaves = "e_start_03";

    private int RewardCount;
    private int RewardExpCount;
    private DItem? extraItem;

    /// <summary>The player harvests; the server has not answered yet.</summary>
    public void SetRewardStateFake() => Hold(CropState.Reward);

    /// <summary>The server has answered.</summary>
    public void SetRewardState(SCSoilPlantMatureResult result)
    {
        (RewardCount, RewardExpCount, extraItem) = (result.Num, result.Exp, result.HasItem ? result.Item : null);
        Hold(CropState.Reward);
        nextChange = Time.RealNow + RewardCropShowTime;
    }

    /// <summary>The server has refused: it stands there as before.</summary>
    public void RewardErrorRevert()
    {
        UpdateCropState();
        ReLoadmodel();
    }

    /// <summary>Sends off what the player has harvested and not yet got, because the plot is wanted for the next crop.</summary>
    internal void FinishReward()
    {
        if (GetCropState == CropState.Reward && nextChange != Never)
            SendRewards();
    }

    private void RewardStateShowEnd()
    {
        SendRewards();
        parentBlock.ClearCrop();
    }

    private void SendRewards()
    {
        (GetCropState, nextChange) = (CropState.Idle, Never);
        var (crop, plot) = (Position, parentBlock.FakePosition);
        Building.SceneItemFlyToUI(GetConfItem.sn, RewardCount, crop + new Vector3(0.2f, 0, -0.2f), 0, false);
        ParticleCacheMgr.Instance.PlayParticle(Leaves, plot, LeavesTime);

        var exp = RewardExpCount;
        TimerMod.SetTimeout(() => Building.SceneItemFlyToUI(GameConst.ExpItemSn, exp, crop + new Vector3(-0.2f, 0, 0.2f), 0, false), ExpDelay);
        if (extraItem is { } extra)
            TimerMod.SetTimeout(() => Building.SceneItemFlyToUI(extra, plot + new Vector3(0.2f, 0, -0.2f), 0, true), ExtraDelay);
    }
}
