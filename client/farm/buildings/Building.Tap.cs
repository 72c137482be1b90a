/*
 * Answers a tap on a building and sends requests for repair. ClickBuilding tries its cases in
 * order, and the first that fits ends it: the offer to repair, then the opening level, and last
 * the animation and sound. OfferRepair asks the player and leads to RepairBuilding, which only
 * sends messages and leaves InvalidBuild as it is.
 */
using msg;

namespace BrixGame;

/// <content>A tap on a building: it answers, tells when it opens, or asks to be repaired.</content>
public partial class Building
{
    private bool IsLeagueBuilding => IsLeagueFunction(Conf?.FunctionType ?? 0);

    public override void ClickBuilding()
    {
        StopBlinkingSoon();
        // First gives 0 for a building without limits, so no level is asked of it then. Below the
        // level wanted, a broken building goes on to the cases that follow.
        if (InvalidBuild && IsSelf && PlayerLevel >= ConfBuildingLimit.First(nameof(BrixGame.ConfBuildingLimit.PreconditionValue), static limit => limit.PreconditionValue))
        {
            OfferRepair();
            return;
        }

        if (IsSelf && ConfBuildingLimit is { OpenClass: > 0 } limit)
        {
            if (PlayerLevel < limit.OpenClass)
                GameUtil.ShowFunOpenTips(limit.TypeHinting, $"{limit.OpenClass}");
            return;
        }

        if (mAnimation && ConfBuildingType is { ClickAniName.Length: > 0 } type)
        {
            mAnimation!.Play(type.ClickAniName);
            // Queued, so that the standing animation takes over once the click animation has
            // played.
            if (type.StandAniName.Length > 0)
                mAnimation.PlayQueued(type.StandAniName);
        }

        if (!IsIgnorePlaySound && Conf is { sound.Length: > 0 })
            GameSoundMod.AddSound(Conf.sound);
    }

    /// <summary>Asks the server to repair it. The buildings of the league are repaired together.</summary>
    public void RepairBuilding()
    {
        if (!IsLeagueBuilding)
        {
            SendRepair(ObjectId);
            return;
        }

        // A tap on one league building sends a request for each broken one in the list, itself
        // included if it is listed.
        foreach (var building in buildDic.Values)
        {
            if (building is { IsLeagueBuilding: true, InvalidBuild: true })
                SendRepair(building.ObjectId);
        }
    }

    /// <summary>A tap is answered by a short blink.</summary>
    private protected void StopBlinkingSoon() => TimerMod.TimeFuncAddTime(ClearSelectEffect, ShortBlink);

    private static bool IsLeagueFunction(int function) =>
        (BuildingType.BuildingFunctionEnum)function is >= BuildingType.BuildingFunctionEnum.League and <= BuildingType.BuildingFunctionEnum.leagueDonateLog;

    private static void SendRepair(long id) => Functions.Net.Send.SafeInvoke(new CSBuildingRepair { Id = id });

    private void OfferRepair()
    {
        // Without a currency there is no price to name, so the repair is requested unasked.
        if (ConfItem.Get(ConfBuildingLimit?.CostType ?? 0) is not { } currency)
        {
            RepairBuilding();
            return;
        }

        // Only shown to the player; the message to the server carries the id alone.
        var price = ConfBuildingLimit.First(nameof(BrixGame.ConfBuildingLimit.Value), static limit => limit.Value);
        Alert.ShowExt(LocaleMod.GetString("RepairBuilding", price, currency.name), answer =>
        {
            if (answer.detail == CloseEvent.CloseTypes.Yes)
                RepairBuilding();
        });
    }
}
