using Stage;

namespace BrixGame;

/// <summary>An image whose sprite is named, and in memory only while the image is active.</summary>
public class LazyLoadImage : Image, ILazyLoader
{
    private readonly AssetSlot<Sprite> slot;

    public LazyLoadImage() => slot = new AssetSlot<Sprite>(Show) { IsTaken = () => LazyLoaders.IsReal(Sprite), Answered = () => OnLoaded?.Invoke(SpriteName) };

    /// <summary>The sprite's name. A hidden image loads it when it is shown, or with <see cref="LoadSprite"/>.</summary>
    public string SpriteName { get => slot.Name; set => slot.Rename(value, IsActive); }

    /// <summary>Whether every new sprite is shown at its own size.</summary>
    public bool NeedSetNativeSize;

    /// <summary>Called with the name when it was answered, also when there is no such sprite.</summary>
    public Action<string>? OnLoaded { get; set; }

    public void LoadSprite() => slot.Load();

    public void Reload() => slot.Reload();

    protected override void OnEnable()
    {
        base.OnEnable();
        slot.Check();
        LazyLoaders.Add(this);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        LazyLoaders.Remove(this);
        slot.Release();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        slot.Close();
    }

    /// <summary>An object that was never active is not told of its end, but may have loaded all the same.</summary>
    protected override void Free() => slot.Close();

    private void Show(Sprite? sprite)
    {
        Sprite = sprite ?? LazyLoaders.emptySprite;
        if (sprite && NeedSetNativeSize)
            SetNativeSize();
    }
}
