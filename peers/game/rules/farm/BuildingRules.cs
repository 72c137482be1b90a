/*
 * Decides whether a building may be put up, moved, turned, stored, finished, hurried, repaired or
 * given a voice, and carries it out on the farm. DoneAt drives the construction: a time while it
 * is being built, 0 once finished, Building.Broken while it waits for repair. Create starts it,
 * Hurry only brings the time forward, and Finish sets the 0 and rewards. Checks come first and
 * payment after them, so that nothing is paid for a building that is then refused.
 */
using BrixGame;

namespace Peers.Game.Rules;

/// <summary>What may stand on a farm, where, how many of it, and for what price.</summary>
public sealed class BuildingRules(LandRules land, DepotRules depots, LevelRules levels, Func<long> nextId)
{
    /// <summary>
    /// The one Precondition that Allowed understands; with another value none of the kind may
    /// stand.
    /// </summary>
    private const int ByLevel = 1;
    private const int LongestVoice = 500;

    private readonly Ground ground = new(land);
    private readonly Diamonds diamonds = new();

    /// <summary>Puts up a building: a new one for its price, or one out of the storage.</summary>
    public Refusal Create(Farm farm, int sn, int x, int y, bool fromStorage, long now, out Building? building)
    {
        building = null;
        if (ConfBuildingBasics.Get(sn) is not { } kind || ConfBuildingLimit.Get(sn) is not { } limit || kind.Fixed)
            return Refusal.Impossible;
        if (fromStorage && !farm.Stored.Contains(sn))
            return Refusal.Impossible;

        // Stored buildings are not counted, since Farm.Store takes them off the farm. One that
        // comes back must therefore fit under the limit again.
        int standing = farm.CountBuildings(sn);
        // Below the first level of the table the level is to blame; from there on it is the number
        // that stands.
        if (standing >= Allowed(limit, farm.Player.Level))
            return farm.Player.Level < limit.PreconditionValue[0] ? Refusal.LevelTooLow : Refusal.TooMany;
        if (!ground.IsFree(farm, kind, x, y))
            return Refusal.NoRoom;

        Refusal refusal = fromStorage ? Refusal.None : depots.Pay(farm, (limit.CostType, Price(limit, standing)));
        if (refusal != Refusal.None)
            return refusal;

        if (fromStorage)
            farm.Unstore(sn);
        // What comes out of the storage stands finished at once. A new one with a time of 60 gets
        // DoneAt = now + 60000.
        bool takesTime = !fromStorage && limit.time > 0;
        building = new Building { Id = nextId(), Sn = sn, X = x, Y = y, DoneAt = takesTime ? now + limit.time * 1000L : 0, Tree = TreeRules.Planted(sn, now) };
        farm.Add(building);
        // A building that takes time is celebrated in Finish, and one out of the storage not at
        // all, so storing and placing it again earns nothing.
        if (!fromStorage && !takesTime)
            Celebrate(farm, kind);
        return Refusal.None;
    }

    public Refusal Move(Farm farm, long id, int x, int y)
    {
        if (farm.Building(id) is not { } building || ConfBuildingBasics.Get(building.Sn) is not { Fixed: false } kind)
            return Refusal.Impossible;
        // The building itself is passed along, so that it can shift onto cells it covers now.
        if (!ground.IsFree(farm, kind, x, y, building))
            return Refusal.NoRoom;

        farm.Change(building, moved => (moved.X, moved.Y) = (x, y));
        return Refusal.None;
    }

    public Refusal Turn(Farm farm, long id)
    {
        if (farm.Building(id) is not { } building || ConfBuildingBasics.Get(building.Sn) is not { Rotate: true })
            return Refusal.Impossible;

        // No room is checked, because Ground works out the cells from width and height alone and
        // ignores Turned.
        farm.Change(building, turned => turned.Turned = !turned.Turned);
        return Refusal.None;
    }

    public Refusal Store(Farm farm, long id)
    {
        if (farm.Building(id) is not { IsFinished: true } building || ConfBuildingBasics.Get(building.Sn) is not { Storage: true })
            return Refusal.Impossible;

        // The storage keeps only the Sn. Create later makes a new building of that kind, with a
        // new id.
        farm.Store(building);
        return Refusal.None;
    }

    /// <summary>Opens a building whose time of construction has passed.</summary>
    public Refusal Finish(Farm farm, long id, long now)
    {
        // Positive only: 0 is already finished, and a broken building has to go through Repair.
        if (farm.Building(id) is not { DoneAt: > 0 } building)
            return Refusal.Impossible;
        if (building.DoneAt > now)
            return Refusal.NotReady;

        farm.Change(building, finished => finished.DoneAt = 0);
        Celebrate(farm, ConfBuildingBasics.Get(building.Sn)!);
        return Refusal.None;
    }

    /// <summary>Ends the construction at once, for diamonds.</summary>
    public Refusal Hurry(Farm farm, long id, long now)
    {
        if (farm.Building(id) is not { DoneAt: > 0 } building)
            return Refusal.Impossible;
        // The time has already passed, so nothing is charged and Finish can follow.
        if (building.DoneAt <= now)
            return Refusal.None;

        Refusal refusal = depots.Pay(farm, (Money.Diamonds, diamonds.ForWait(building.DoneAt - now)));
        // DoneAt becomes now and not 0, because Finish accepts only a positive time and gives the
        // reward.
        if (refusal == Refusal.None)
            farm.Change(building, hurried => hurried.DoneAt = now);
        return refusal;
    }

    public Refusal Repair(Farm farm, long id)
    {
        if (farm.Building(id) is not { DoneAt: Building.Broken } building || ConfBuildingLimit.Get(building.Sn) is not { } limit)
            return Refusal.Impossible;
        if (farm.Player.Level < limit.PreconditionValue[0])
            return Refusal.LevelTooLow;

        // A repair costs the first price of the table, however many of the kind stand.
        Refusal refusal = depots.Pay(farm, (limit.CostType, limit.Value[0]));
        if (refusal != Refusal.None)
            return refusal;

        farm.Change(building, repaired => repaired.DoneAt = 0);
        levels.RewardFor(farm, limit);
        return Refusal.None;
    }

    /// <summary>Gives a voice house something to say.</summary>
    public Refusal Speak(Farm farm, long id, string message)
    {
        // The length counts the whole message with its separators, while each part between them
        // must be readable by itself.
        if (message.Length > LongestVoice || !message.Split('|').All(Texts.IsReadable) || farm.Building(id) is not { IsFinished: true } building
            || ConfBuildingBasics.Get(building.Sn)?.FunctionType != (int)BuildingType.BuildingFunctionEnum.VoiceHouse)
            return Refusal.Impossible;

        farm.Change(building, speaking => speaking.Voice = message);
        return Refusal.None;
    }

    /// <summary>
    /// Notes a decoration or fence as placed, a Block as nothing and the rest as built; the reward
    /// comes in every case.
    /// </summary>
    private void Celebrate(Farm farm, ConfBuildingBasics finished)
    {
        if ((BuildingType.BuildingFunctionEnum)finished.FunctionType is BuildingType.BuildingFunctionEnum.DecorationsBuild
            or (>= BuildingType.BuildingFunctionEnum.DecorationsFenceStart and <= BuildingType.BuildingFunctionEnum.DecorationsFenceEnd))
            farm.Note(AchievementKind.DecorationsPlaced);
        else if (finished.FunctionType != (int)BuildingType.BuildingFunctionEnum.Block)
            farm.Note(AchievementKind.BuildingsBuilt);
        levels.RewardFor(farm, ConfBuildingLimit.Get(finished.sn)!);
    }

    /// <summary>How many of a kind may stand at a level.</summary>
    private static int Allowed(ConfBuildingLimit limit, int level)
    {
        // Levels must ascend, as counting stops at the first one not reached. With levels 1, 5, 10
        // and limits 2, 4, 6, a player at level 7 has reached two and may have 4.
        int reached = limit.PreconditionValue.TakeWhile(value => value <= level).Count();
        return limit.Precondition == ByLevel && reached > 0 ? limit.Limit[reached - 1] : 0;
    }

    /// <summary>What the next one costs when so many stand already.</summary>
    private static int Price(ConfBuildingLimit limit, int standing)
    {
        // The price belongs to the first step whose limit is not yet used up. With limits 2, 4, 6
        // and prices 10, 20, 30, the third building finds two standing and costs 20.
        int step = Array.FindIndex(limit.Limit, most => most > standing);
        if (step < 0)
            step = limit.Limit.Length - 1;
        // Where there are fewer prices than limits, the last price holds for the remaining steps.
        return limit.Value[Math.Clamp(step, 0, limit.Value.Length - 1)];
    }
}
