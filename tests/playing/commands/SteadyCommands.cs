using BrixEngine;
using BrixEngine.Implement;
using BrixGame;
using BrixGame.ScriptHost;
using Stage;

namespace Tests.Playing;

/// <summary>Checks that memory stays level over a long play, in which no two moments are alike.</summary>
internal sealed class SteadyCommands(PlaySession session)
{
    /// <summary>The present life of a screen, and the earlier ones that a waiting row of a list may still know as its last user.</summary>
    private const int MostLives = 8;

    /// <summary>What comes with its first use and then stays: the engine's own pictures, the effects' targets, a larger atlas of glyphs.</summary>
    private const int SpareTextures = 25, SpareMeshes = 25, SpareMegabytes = 25;

    /// <summary>Seconds after which the cache may give up a bundle that nobody uses.</summary>
    private const float Survival = 16;

    /// <summary>How many there were of each kind when it was first met.</summary>
    private readonly Dictionary<string, int> firstCounts = [];

    private (int Textures, int Meshes, double Megabytes)? firstSizes;

    private static double Megabytes => GC.GetTotalMemory(forceFullCollection: true) / 1048576.0;

    /// <summary>
    /// In a level: takes down all screens, with whatever pools and caches keep for later, and counts the rest. Of no kind may there be more
    /// than at the first such line that met it. A new login puts the game up again.
    /// </summary>
    [Command(0)]
    public void Steady(PlayLine line)
    {
        if (Haunting() is { } ghosts)
            throw line.Fault(ghosts);

        Console.WriteLine($"With its pools and caches: {Figures()}");
        GiveUpSpares();
        var counts = Count();
        Console.WriteLine($"Without them: {Figures()}, {string.Join(", ", Sums(counts))}");

        foreach (var (kind, count) in counts)
            firstCounts.TryAdd(kind, count);
        if (counts.Where(kind => kind.Value > firstCounts[kind.Key]).Select(kind => $"{firstCounts[kind.Key]} {kind.Key} have become {kind.Value}").ToList() is { Count: > 0 } grown)
            throw line.Fault(string.Join(", ", grown));

        var first = firstSizes ??= (FrameStats.Textures, FrameStats.Meshes, Megabytes);
        if (FrameStats.Textures > first.Textures + SpareTextures || FrameStats.Meshes > first.Meshes + SpareMeshes || Megabytes > first.Megabytes + SpareMegabytes)
            throw line.Fault($"at first it were {first.Textures} textures, {first.Meshes} meshes and {first.Megabytes:f0} MB");
    }

    private static string Figures() => $"{SceneObject.LiveCount} objects, {FrameStats.Textures} textures, {FrameStats.Meshes} meshes, {Megabytes:f0} MB";

    private static IEnumerable<string> Sums(Dictionary<string, int> counts) =>
        from kind in counts
        group kind.Value by kind.Key.Split(' ')[0] into family
        where family.Key != "objects"
        select $"{family.Sum()} {family.Key}";

    /// <summary>Tells of a screen whose earlier lives pile up in memory, and of what holds the one that is hardest to find.</summary>
    private static string? Haunting()
    {
        var holdings = new Holdings();
        var lives = holdings.Things.OfType<UILogicBase>().GroupBy(ScriptObject.ClassOf).MaxBy(static screen => screen.Count())!;
        return lives.Count() > MostLives ? $"{lives.Count()} of {lives.Key.Name} are in memory: {holdings.ChainTo(lives.Last())}" : null;
    }

    private static Dictionary<string, int> Count()
    {
        IEnumerable<(string Kind, int Count)> things =
        [
            ("entities", BrixRoot.SceneImp.Container.GetEntityCount()),
            ("effects", BrixRoot.Scene.EffectCount),
            .. from module in Utils.ModuleMgr.Inst.AllMods select ($"modules {ScriptObject.ClassOf(module).Name}", 1),
            .. from scene in Scenes.All from root in scene.Roots select ($"objects of {root.Name}", root.GetAllInChildren<Transform>(includeInactive: true).Count),
            .. from asset in BrixRootCore.ResMgrImp.Cache.Assets where asset.Reference > 0 select ($"users of {asset.Name}", asset.Reference),
            .. from listener in new Holdings().Listeners select ($"listeners {listener}", 1),
        ];
        return new(things.AggregateBy(static thing => thing.Kind, 0, static (sum, thing) => sum + thing.Count));
    }

    private void GiveUpSpares()
    {
        FrameMgr.Instance.HideAllFrames(destroy: true);
        GameSoundMod.StopBGM();
        foreach (var spare in DisplayObjCacheMgr.Instance.mBuildingContainer!.GetAllInChildren<Transform>(includeInactive: true).Where(static part => !part.SceneObject.ActiveSelf))
            StageObject.Destroy(spare.SceneObject);
        DisplayObjCacheMgr.Instance.Dispose();

        session.Wait(1);
        HeadMod.Instance.EmptyCache();
        HeadMod.Instance.CheckCacheNum();

        // The first pass destroys the waiting objects, which have held pictures themselves.
        foreach (var seconds in (float[])[2, Survival])
        {
            session.Wait(seconds);
            BrixRootCore.ResMgrImp.ForceGCCache();
        }

        session.Frame();
        Assets.UnloadUnused();
        session.Frame(isShot: true);
    }
}
