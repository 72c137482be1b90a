using Stage;

namespace BrixGame;

/// <summary>Fills the components of its object with named assets, so that a template holds names alone.</summary>
/// <remarks>What comes for a name is shown by every target of its kind that is set.</remarks>
public class LazyImageLoader : Behaviour, ILazyLoader
{
    private readonly AssetSlot<Sprite> sprite, pressed;
    private readonly AssetSlot<Texture> rawImage;
    private readonly AssetSlot<SceneObject> imageFont;
    private readonly AssetSlot<Font> font;
    private readonly AssetSlot[] slots;
    private AssetSlot<Sprite>[] frames = [];
    private bool isAskingForFrames;

    public LazyImageLoader()
    {
        sprite = new AssetSlot<Sprite>(Show)
        {
            IsWanted = () => Image || SpriteRenderer,
            IsTaken = () => LazyLoaders.IsReal(Image ? Image!.Sprite : SpriteRenderer?.Sprite),
        };
        rawImage = new AssetSlot<Texture>(texture => RawImage?.Source = texture ?? LazyLoaders.emptyTexture)
        {
            IsWanted = () => RawImage,
            IsTaken = () => RawImage?.Source is { IsDestroyed: false } shown && shown != LazyLoaders.emptyTexture,
        };
        imageFont = new AssetSlot<SceneObject>(template => AdvancedText?.ImageFont = template?.Get<ImageFont>())
        {
            IsWanted = () => AdvancedText,
            IsTaken = () => AdvancedText?.ImageFont,
        };
        font = new AssetSlot<Font>(font => Text?.Font = font)
        {
            IsWanted = () => Text,
            IsTaken = () => Text?.Font,
            Arriving = (name, obj) => Log.Warn($"------------------>name:{name}       obj:{obj?.Name}   _fontName:{FontName}"),
        };
        pressed = new AssetSlot<Sprite>(sprite => Button?.PressedSprite = sprite)
        {
            IsWanted = () => Button,
            IsTaken = () => Button?.PressedSprite,
        };
        slots = [sprite, rawImage, imageFont, font, pressed];
    }

    /// <summary>For <see cref="Image"/> and <see cref="SpriteRenderer"/>.</summary>
    public string SpriteName { get => sprite.Name; set => sprite.Rename(value, IsActive); }

    public string RawImageName { get => rawImage.Name; set => rawImage.Rename(value, IsActive); }

    public string ImageFontName { get => imageFont.Name; set => imageFont.Rename(value, IsActive); }

    public string FontName { get => font.Name; set => font.Rename(value, IsActive); }

    /// <summary>One name for each picture of the animation.</summary>
    public string[]? AnimatedImageNames { get; set; }

    public string ButtonPressedName { get => pressed.Name; set => pressed.Rename(value, IsActive); }

    public Image? Image { get; set; }

    public SpriteRenderer? SpriteRenderer { get; set; }

    public RawImage? RawImage { get; set; }

    public AdvancedText? AdvancedText { get; set; }

    public Button? Button { get; set; }

    public Text? Text { get; set; }

    public AnimatedImage? AnimatedImage { get; set; }

    /// <summary>Whether every new sprite is shown at its own size.</summary>
    public bool neddSetNativeSize;

    /// <summary>The share of a new sprite that the image shows; 1 leaves it as it is.</summary>
    public float needSetFillAmmount = 1;

    /// <summary>Whether everything is given back while the object is inactive.</summary>
    public bool HideRelease;

    public void LoadSprite() => sprite.Load();

    public void LoadRawImage() => rawImage.Load();

    /// <summary>Takes a sprite that others may have asked for.</summary>
    public void OnGetSprite(string name, StageObject? obj) => sprite.Arrive(name, obj);

    /// <summary>Takes a texture that others may have asked for.</summary>
    public void OnGetRawImage(string name, StageObject? obj) => rawImage.Arrive(name, obj);

    public void Reload()
    {
        foreach (var slot in slots)
            slot.Reload();
        LoadFrames(static frame => frame.Reload());
    }

    protected override void OnEnable()
    {
        foreach (var slot in slots)
            slot.Check();
        LoadFrames(static frame => frame.Check());
        LazyLoaders.Add(this);
    }

    protected override void OnDisable()
    {
        LazyLoaders.Remove(this);
        if (HideRelease)
            ReleaseAll();
    }

    protected override void OnDestroy() => CloseAll();

    /// <summary>An object that was never active is not told of its end, but may have loaded all the same.</summary>
    protected override void Free() => CloseAll();

    private void ReleaseAll()
    {
        foreach (var slot in slots)
            slot.Release();
        foreach (var frame in frames)
            frame.Release();
        // It begins anew when its pictures are back.
        if (frames.Length > 0)
            AnimatedImage?.ResourceLoadEnd = false;
    }

    private void CloseAll()
    {
        foreach (var slot in slots)
            slot.Close();
        foreach (var frame in frames)
            frame.Close();
    }

    private void Show(Sprite? sprite)
    {
        var shown = sprite ?? LazyLoaders.emptySprite;
        SpriteRenderer?.Sprite = shown;
        if (!Image)
            return;
        Image!.Sprite = shown;
        if (sprite && neddSetNativeSize)
            Image.SetNativeSize();
        if (sprite && needSetFillAmmount != 1)
            Image.FillAmount = needSetFillAmmount;
    }

    private void LoadFrames(Action<AssetSlot> load)
    {
        if (AnimatedImageNames is not { } names || !AnimatedImage)
            return;
        if (!frames.Select(static frame => frame.Name).SequenceEqual(names))
            SetFrames(AnimatedImage!, names);
        isAskingForFrames = true;
        foreach (var frame in frames)
        {
            UIAtlasManager.GetInstance().PreLoadAlphaTexture(frame.Name);
            load(frame);
        }

        isAskingForFrames = false;
        OnFrameAnswered();
    }

    private void SetFrames(AnimatedImage animation, string[] names)
    {
        foreach (var frame in frames)
            frame.Close();
        // Pictures that the template has put into their places stay.
        var given = frames.Length == 0 && animation.Sprites.Length == names.Length ? animation.Sprites : new Sprite[names.Length];
        animation.Sprites = [.. given.Select(static sprite => sprite ?? LazyLoaders.emptySprite)];
        (animation.Sprite, animation.ResourceLoadEnd) = (LazyLoaders.emptySprite, false);
        animation.animationNames = names;
        frames = [.. names.Select((_, i) => MakeFrame(animation, i))];
        for (var i = 0; i < names.Length; i++)
            frames[i].Rename(names[i], loads: false);
    }

    private AssetSlot<Sprite> MakeFrame(AnimatedImage animation, int index) =>
        new(sprite => animation.Sprites[index] = sprite ?? LazyLoaders.emptySprite)
        {
            IsTaken = () => LazyLoaders.IsReal(animation.Sprites[index]),
            Answered = OnFrameAnswered,
        };

    /// <summary>Starts the animation as soon as all its pictures are there.</summary>
    private void OnFrameAnswered()
    {
        if (isAskingForFrames || AnimatedImage is not { ResourceLoadEnd: false } animation || Array.Exists(frames, static frame => frame.IsLoading))
            return;
        animation.Enabled = true;
        animation.Reset();
        animation.ResourceLoadEnd = true;
    }
}
