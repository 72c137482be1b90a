using Stage;

namespace BrixGame;

/// <summary>The lazy loaders that are on the screen, and the picture that stands in for theirs.</summary>
public static class LazyLoaders
{
    private static readonly HashSet<ILazyLoader> visibleLoader = [];

    /// <summary>An empty picture, shown while the real one is on its way.</summary>
    public static Sprite emptySprite => field is { IsDestroyed: false, Texture.IsDestroyed: false }
        ? field
        : field = BuiltIn.Load<Sprite>("EmptySprite") ?? new Sprite(new Texture(1, 1, new byte[4], "EmptySprite"), "EmptySprite");

    public static Texture emptyTexture => emptySprite.Texture;

    /// <summary>Whether the sprite is a picture, and not the placeholder or what is left of one.</summary>
    public static bool IsReal(Sprite? sprite) => sprite is { IsDestroyed: false, Texture.IsDestroyed: false } && sprite != emptySprite;

    public static void Add(ILazyLoader loader)
    {
        if (visibleLoader.Count == 0)
            Scenes.Loaded += OnSceneLoaded;
        visibleLoader.Add(loader);
    }

    public static void Remove(ILazyLoader loader)
    {
        if (visibleLoader.Remove(loader) && visibleLoader.Count == 0)
            Scenes.Loaded -= OnSceneLoaded;
    }

    private static void OnSceneLoaded(Scene scene, SceneLoadMode mode)
    {
        foreach (var loader in visibleLoader.ToArray())
            loader.Reload();
    }
}
