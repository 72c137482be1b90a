using Stage;

namespace BrixGame;

/// <summary>A slot for assets of one kind.</summary>
/// <param name="show">Shows the asset; gets nothing while there is none, and puts its placeholder there.</param>
public sealed class AssetSlot<T>(Action<T?> show) : AssetSlot where T : StageObject
{
    private const string CreatedSpriteName = "&Created%";

    protected override bool Show(StageObject? asset)
    {
        // A picture that lies in no sheet comes as a texture: here a sprite is made that covers it.
        var shown = asset is Texture texture && typeof(T) == typeof(Sprite) ? new Sprite(texture, CreatedSpriteName) as T : asset as T;
        if (shown is null && asset is not null)
            return false;
        show(shown);
        return true;
    }
}
