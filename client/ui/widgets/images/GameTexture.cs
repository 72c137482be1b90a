/*
 * Hands a texture name to the LazyImageLoader on the same object, which fetches the texture and
 * puts it into the RawImage; Texture sets one directly, past the loader.
 */
using Stage;

namespace BrixGame;

/// <summary>Shows a whole texture, loaded by name.</summary>
[Wraps(typeof(RawImage))]
[ForScripts]
public class GameTexture : GameUIComponent
{
    private RawImage? tex;
    private LazyImageLoader? lazyLoader;

    public RawImage? RawImage => tex;

    public Texture? Texture { get => tex?.Source; set => tex?.Source = value; }

    public string TextureName
    {
        get => tex!.Source!.Name;
        set
        {
            lazyLoader ??= GetComponent<LazyImageLoader>();
            if (lazyLoader is null)
                return;
            // The loader asks for nothing while it has no target, so the image goes in before the
            // name. A target it already has stays.
            lazyLoader.RawImage ??= tex;
            lazyLoader.RawImageName = value;
            lazyLoader.LoadRawImage();
        }
    }

    /// <summary>Switches the loader off, once a name was set.</summary>
    public bool DisableLoader { set => lazyLoader?.Enabled = !value; }

    public override void SetGray(bool gray) => Dress(tex, gray ? GrayMaterial : null);

    protected override void OnInit() => tex = GetComponent<RawImage>();
}
