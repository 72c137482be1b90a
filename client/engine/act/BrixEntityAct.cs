using Stage;

namespace BrixEngine.Implement;

/// <summary>A short timeline of effects, sounds and movements of an entity, read from an act file. So far it only loads what it needs.</summary>
public sealed class BrixEntityAct
{
    private const int PoolSize = 30;

    private static readonly Dictionary<string, MemoryPool<BrixEntityAct>> pools = [];

    /// <summary>The assets that the file names.</summary>
    private readonly List<string> assets = [];

    public string ActName { get; set; } = "";

    /// <summary>An idle act of that name, or a new one without a name.</summary>
    public static BrixEntityAct GetActInstance(string name) => pools.GetValueOrDefault(name)?.Alloc() ?? new BrixEntityAct();

    /// <summary>Reads the act's file and loads what it names. The callback gets the act's name; a missing file calls nobody.</summary>
    public void LoadWithNotPlay(Action<string>? callback) => BrixRootCore.ResMgr.GetString(ActName, (name, text) =>
    {
        if (text is null)
        {
            Log.Error(name + " not find");
            return;
        }

        try
        {
            CollectAssets(Json.Parse(text));
        }
        catch (System.Text.Json.JsonException e)
        {
            Log.Error($"Parse ACT Error:{name}: {e.Message}");
        }

        PreLoadMyBundle();
        ReturnToPool();
        callback?.Invoke(name);
    });

    /// <summary>Begins to load the bundles of all assets that the act names.</summary>
    public void PreLoadMyBundle()
    {
        foreach (var asset in assets)
            BrixRootCore.ResMgr.PreloadBundle(asset, null);
    }

    public void ReturnToPool()
    {
        if (!pools.TryGetValue(ActName, out var pool))
            pools[ActName] = pool = new MemoryPool<BrixEntityAct>(PoolSize);

        pool.Free(this);
    }

    private void CollectAssets(object? node)
    {
        switch (node)
        {
            case string text when BrixRootCore.ResMgr.GetBundleName(text).Length > 0:
                assets.Add(text);
                break;
            case Dictionary<string, object?> map:
                foreach (var value in map.Values)
                    CollectAssets(value);
                break;
            case List<object?> list:
                list.ForEach(CollectAssets);
                break;
        }
    }
}
