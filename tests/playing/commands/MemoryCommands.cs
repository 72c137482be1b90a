using BrixEngine;
using BrixEngine.Implement;
using BrixGame;
using Stage;

namespace Tests.Playing;

/// <summary>Checks that the game gives back what it takes, and takes nothing while nothing happens.</summary>
internal sealed class MemoryCommands(PlaySession session)
{
    private readonly Dictionary<string, List<string>> tallies = [];

    /// <summary>Counts what the game holds. Under a name that was used before, all must be as it was then.</summary>
    /// <remarks>With "used" only what is in use counts: what pools, caches and the graphics card keep depends on what was seen on the way.</remarks>
    [Command(1, 2)]
    public void Same(PlayLine line)
    {
        var now = line.Words switch
        {
            [_] => CountAll(),
            [_, "used"] => CountUsed(),
            _ => throw line.Fault("after the name there may stand \"used\""),
        };
        tallies.TryAdd(line.Words[0], now);
        var then = tallies[line.Words[0]];
        if (!then.ToHashSet().SetEquals(now))
            throw line.Fault($"[{string.Join(", ", then.Except(now))}] have become [{string.Join(", ", now.Except(then))}]");
    }

    /// <summary>Waits for so many seconds in a row in which no frame allocates; a ping or a growing crop may come between.</summary>
    [Command(1)]
    public void Frugal(PlayLine line)
    {
        var (seconds, since, bytes) = (line.Value(0), Time.RealNow, 0.0);
        FrameStats.Restart();
        session.WaitFor(line, IsQuiet, () => $"frames go on allocating, the last one {bytes:f0} bytes");

        bool IsQuiet()
        {
            if (FrameStats.AllocatedPerFrame > 0)
                (since, bytes) = (Time.RealNow, FrameStats.AllocatedPerFrame);
            FrameStats.Restart();
            return Time.RealNow - since >= seconds;
        }
    }

    private List<string> CountAll()
    {
        // What nobody holds leaves the graphics card with the next picture.
        Assets.UnloadUnused();
        session.Frame(isShot: true);
        return [.. Things(), $"{FrameStats.Textures} textures", $"{FrameStats.Meshes} meshes", .. Users(static asset => asset.Name)];
    }

    private List<string> CountUsed()
    {
        BrixRootCore.ResMgrImp.ForceGCCache();
        session.Wait(0.2f);
        // Whose portrait and flag a kept screen has shown last is chance: pictures count as one kind.
        return [.. Things(), .. Users(static asset => asset.Reference == 0 ? "" : asset.Asset is Sprite ? "pictures" : asset.Name)];
    }

    private static string[] Things() =>
        [$"{SceneObject.LiveCount} objects", $"{BrixRoot.SceneImp.Container.GetEntityCount()} entities", $"{BrixRoot.Scene.EffectCount} effects"];

    /// <summary>How many bubbles show a picture just now. A hungry animal asks for its feed at moments of its own choice.</summary>
    private static int InBubbles(BrixAsset picture) => picture.Asset is not Sprite ? 0 : SceneObject.FindAll<LazyLoadImage>()
        .Count(image => image.Sprite == picture.Asset && image.SceneObject.Path.Contains("/Head-AnimalHungryTips/"));

    /// <param name="kindOf">Under which name an asset is counted; under the empty one it is not.</param>
    private static IEnumerable<string> Users(Func<BrixAsset, string> kindOf) => BrixRootCore.ResMgrImp.Cache.Assets
        .AggregateBy(kindOf, 0, static (sum, asset) => sum + asset.Reference - InBubbles(asset))
        .Where(static kind => kind.Key.Length > 0)
        .Select(static kind => $"{kind.Value} users of {kind.Key}");
}
