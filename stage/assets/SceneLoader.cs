namespace Stage;

/// <summary>Loads scenes from bundles: "farm" is the scene in the file "farm.scene".</summary>
public static class SceneLoader
{
    private static readonly Queue<SceneLoad> loads = [];

    /// <summary>Loads a scene in place of all others, or beside them, where it replaces one of its name. Loads end in the order in which they were asked for.</summary>
    /// <remarks>
    /// The scene-loaded notice comes for every scene that replaces the others: one that cannot be read opens empty. It never
    /// comes before the call has returned.
    /// </remarks>
    public static Request<Scene> Load(string name, SceneLoadMode mode)
    {
        var load = new SceneLoad(name, mode);
        loads.Enqueue(load);
        load.Content = Assets.Load(name + AssetKinds.Scene, typeof(Template)).Then(static _ => Tasks.Post(OpenNext));
        return load.Request;
    }

    /// <summary>Whether a scene of that name is still on its way.</summary>
    public static bool IsLoading(string name) => loads.Any(load => load.Name == name);

    /// <summary>Closes the scene of that name with all its objects.</summary>
    public static bool Unload(string name)
    {
        if (Scenes.All.FirstOrDefault(scene => scene.Name == name && scene != Scenes.Persistent) is not { } found)
            return false;
        Scenes.Close(found);
        return true;
    }

    internal static void Clear() => loads.Clear();

    private static void OpenNext()
    {
        while (loads.TryPeek(out var next) && next.Content is { IsDone: true })
        {
            loads.Dequeue();
            next.Open();
        }
    }
}
