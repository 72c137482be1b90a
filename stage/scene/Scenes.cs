namespace Stage;

/// <summary>The loaded scenes.</summary>
public static class Scenes
{
    private static readonly List<Scene> all = [];

    static Scenes() => Reset();

    /// <summary>After a scene's objects were created and before their first start.</summary>
    public static event Action<Scene, SceneLoadMode>? Loaded;

    /// <summary>The scene that new root objects join.</summary>
    public static Scene Active { get; set; } = null!;

    /// <summary>Holds what survives the change of scenes.</summary>
    public static Scene Persistent { get; private set; } = null!;

    public static IReadOnlyList<Scene> All => all;

    /// <summary>Opens an empty scene; its content is added by the caller, who then calls <see cref="TellLoaded"/>.</summary>
    public static Scene Open(string name, SceneLoadMode mode)
    {
        var scene = new Scene(name);
        if (mode == SceneLoadMode.Single)
        {
            foreach (var old in all.Where(s => s != Persistent).ToList())
                Close(old);
        }
        all.Add(scene);
        if (mode == SceneLoadMode.Single)
        {
            Active = scene;
            Time.SceneStart = Time.Now;
        }
        return scene;
    }

    public static void TellLoaded(Scene scene, SceneLoadMode mode)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(Loaded))
        {
            try
            {
                listener(scene, mode);
            }
            catch (Exception e)
            {
                Log.Error($"{scene.Name}: a listener to the loaded scene failed: {e}");
            }
        }
    }

    public static void Close(Scene scene)
    {
        scene.DestroyAll();
        all.Remove(scene);
        if (Active == scene)
            Active = all.Find(s => s != Persistent) ?? Persistent;
    }

    /// <summary>Back to one empty scene, with all objects destroyed.</summary>
    public static void Reset()
    {
        foreach (var scene in all.ToList())
            scene.DestroyAll();
        all.Clear();
        Loaded = null;
        Persistent = new Scene("Persistent");
        Active = new Scene("Start");
        all.Add(Persistent);
        all.Add(Active);
    }
}
