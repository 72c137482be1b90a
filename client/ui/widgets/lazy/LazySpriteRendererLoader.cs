using Stage;

namespace BrixGame;

/// <summary>Gives a sprite of the scene its picture by name, as soon as it is seen for the first time.</summary>
public class LazySpriteRendererLoader : Behaviour, ILazyLoader
{
    private readonly AssetSlot<Sprite> slot;

    public LazySpriteRendererLoader() => slot = new AssetSlot<Sprite>(Show) { IsWanted = () => SpriteRenderer, IsTaken = () => LazyLoaders.IsReal(SpriteRenderer?.Sprite) };

    public string SpriteName { get => slot.Name; set => slot.Rename(value, IsActive); }

    public SpriteRenderer? SpriteRenderer { get; set; }

    /// <summary>Whether the picture is given back while the object is inactive.</summary>
    public bool HideRelease;

    public void ReleaseAll() => slot.Release();

    public void Reload() => slot.Reload();

    protected override void OnEnable()
    {
        slot.Check();
        LazyLoaders.Add(this);
    }

    protected override void OnDisable()
    {
        LazyLoaders.Remove(this);
        if (HideRelease)
            slot.Release();
    }

    protected override void OnDestroy() => slot.Close();

    private void Show(Sprite? sprite) => SpriteRenderer?.Sprite = sprite ?? LazyLoaders.emptySprite;
}
