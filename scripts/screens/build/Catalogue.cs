using msg;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>Every kind of building in the list: how many stand, how many are put away, and whether more may come than the player has seen.</summary>
public sealed class Catalogue : BrixModule
{
    private static readonly Dictionary<int, BuildConfig> kinds = [];

    private static int redPoints;

    /// <summary>Counts, limits or <see cref="HasNews"/> may be different now.</summary>
    public static SafeAction Changed;

    public static bool HasNews => redPoints > 0;

    /// <summary>Under this key the device keeps the level at which the player last looked.</summary>
    private static string SeenLevel => $"{PlayerInfo.Instance.HumanId}SeenBuildings";

    public override void Start()
    {
        Events.Building.MakeRedPointChg += static change => redPoints += change;
        Events.Game.ClearGameData += kinds.Clear;
        Events.PlayerInfoEvent.PlayerLevelChange += static (_, _) => CountAtHome();
        Server.On<SCInitData>(TakeStock);
        Server.On<SCRecycleUpdate>(Restock);
    }

    public static BuildConfig Of(int sn) => kinds.TryGetValue(sn, out var kind) ? kind : kinds[sn] = new BuildConfig(sn);

    /// <summary>Counts what stands on the player's own farm. News are the kinds of which there may be more than when he last looked.</summary>
    public static void CountFarm()
    {
        var (seen, level) = (Preferences.GetInt(SeenLevel), PlayerInfo.Instance.GetPlayerLevel());
        // Whoever has seen more than his level has begun anew since.
        if (seen > level)
            seen = 0;
        foreach (var kind in Listed().ToList())
        {
            if (kind.ConfLimit!.PreconditionValue.Any(step => step > seen && step <= level))
                kinds[kind.SN] = new BuildConfig(kind.SN) { InStockCount = kind.InStockCount };
            else
                kind.UserCancleRedPoint();
        }

        foreach (var kind in kinds.Values)
            kind.ClearInfo();
        foreach (var building in Building.buildDic.Values)
            Of(building.Conf!.sn).AddOnce(building.ObjectId);
        CountRedPoints();
    }

    public static void Add(int sn, long id)
    {
        Of(sn).AddOnce(id);
        CountRedPoints();
    }

    public static void Remove(int sn, long id)
    {
        Of(sn).SubOnce(id);
        CountRedPoints();
    }

    /// <summary>The player has opened the list.</summary>
    public static void HasBeenSeen()
    {
        CountRedPoints();
        foreach (var kind in Listed())
            kind.UserCancleRedPoint();
        Preferences.Set(SeenLevel, PlayerInfo.Instance.GetPlayerLevel());
        Changed.SafeInvoke();
    }

    private static IEnumerable<BuildConfig> Listed() => ConfBuildingList.array.SelectMany(static page => page.BuildingId).Select(Of);

    private static void CountAtHome()
    {
        if (Visits.Host is null && SceneStaticData.MainCamera)
            CountFarm();
    }

    private static void TakeStock(SCInitData home)
    {
        foreach (var kind in kinds.Values)
            kind.InStockCount = 0;
        foreach (var sn in home.RecyclesList ?? [])
            Of(sn).InStockCount++;
    }

    private static void Restock(SCRecycleUpdate change)
    {
        Of(change.Sn).InStockCount += change.IsAdd ? 1 : -1;
        Changed.SafeInvoke();
    }

    private static void CountRedPoints()
    {
        redPoints = 0;
        foreach (var kind in Listed())
            kind.CheckRedPoint();
        Changed.SafeInvoke();
    }
}
