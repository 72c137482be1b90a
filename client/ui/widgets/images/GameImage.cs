using Stage;

namespace BrixGame;

/// <summary>A picture, loaded by name where the template has a <see cref="LazyLoadImage"/>.</summary>
[Wraps(typeof(Image))]
[ForScripts]
public class GameImage : GameUIComponent
{
    private static readonly Authored<Image, Color> colors = new(static image => image.Color);

    private Image? sprite;
    private LazyLoadImage? lazyLoader;

    /// <summary>Called with the name of every sprite that was loaded.</summary>
    public Action<string>? OnLoad { get; set; }

    /// <summary>Whether the name in the template counts as none, so that the first one is loaded in any case.</summary>
    public bool ResetSpriteName { get; set; }

    /// <summary>The sprite's name; a plain image has none and takes none.</summary>
    public string Sprite
    {
        get => LazyLoader?.SpriteName ?? "";
        set
        {
            if (LazyLoader is not { } loader || loader.SpriteName == value)
                return;
            loader.SpriteName = value;
            loader.LoadSprite();
        }
    }

    /// <summary>The sprite itself.</summary>
    public Sprite? Texture { get => sprite?.Sprite; set => sprite?.Sprite = value; }

    public Image? GetSprite => sprite;

    public LazyLoadImage? LazyLoader
    {
        get
        {
            if (lazyLoader is null && sprite is LazyLoadImage found)
            {
                lazyLoader = found;
                if (ResetSpriteName)
                    found.SpriteName = "";
            }

            return lazyLoader;
        }
    }

    public Color Color { get => sprite!.Color; set => sprite!.Color = value; }

    /// <summary>The share of the picture that is shown.</summary>
    public float FillAmmount { get => sprite!.FillAmount; set => sprite!.FillAmount = value; }

    /// <summary>Whether masks cut the picture off.</summary>
    public bool Maskable { get => sprite!.IsMaskable; set => sprite!.IsMaskable = value; }

    public bool Enable { get => sprite?.Enabled ?? false; set => sprite?.Enabled = value; }

    /// <summary>Whether every later picture is shown at its own size. The present one takes its own size either way.</summary>
    public bool NeedSetNativeSize
    {
        set
        {
            if (sprite?.Sprite is not null)
                sprite.SetNativeSize();
            LazyLoader?.NeedSetNativeSize = value;
        }
    }

    public override void SetGray(bool gray) => Dress(sprite, gray ? GrayMaterial : null);

    public void SetShadow(bool shadow) => Dress(sprite, shadow ? ShadowMaterial : null);

    /// <summary>Lets a light sweep over the picture.</summary>
    public void SetFluxay(bool flash) => SetFluxayEx(flash, Color.White, 0.1f, 4.5f, 45);

    public void SetFluxayEx(bool flash, Color color, float width, float loopTime, int angel) =>
        Dress(sprite, flash ? Looks.MakeFluxay(color, width, loopTime, angel) : null);

    /// <summary>Lets the picture crumble away from now on, as if it burned or as if it turned to light.</summary>
    public void SetDisappear(bool burns)
    {
        if (sprite?.Sprite is not null)
            Dress(sprite, Looks.MakeDissolve(burns));
    }

    /// <summary>Masks are set in the template alone.</summary>
    public void SetMask(string name)
    {
    }

    protected override void OnInit()
    {
        sprite = GetComponent<Image>();
        // Before anybody changes it.
        _ = sprite is null ? default : colors.Of(sprite);
        if (sprite is LazyLoadImage lazy)
            lazy.OnLoaded = name => OnLoad?.Invoke(name);
    }

    private protected override void RestoreObject()
    {
        base.RestoreObject();
        sprite?.Color = colors.Of(sprite);
    }
}
