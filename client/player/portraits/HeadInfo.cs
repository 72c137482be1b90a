using Stage;

namespace BrixGame;

/// <summary>A portrait from the web, and the images that show it.</summary>
public sealed class HeadInfo
{
    private readonly List<GameImage> listRefImage = [];
    private Sprite? mSprite;

    public Texture? Text2d { get; set; }

    public float LastUseTime { get; set; }

    /// <summary>The web address, also when the picture was read from its saved file.</summary>
    public string? HeadUrl { get; set; }

    public Sprite? Sprite => Text2d is null ? null : mSprite ??= new Sprite(Text2d);

    /// <summary>Notes an image that shows the portrait.</summary>
    public GameImage Ref
    {
        set
        {
            listRefImage.RemoveAll(image => image == value || !Shows(image));
            listRefImage.Add(value);
        }
    }

    /// <summary>Whether an image still needs the picture.</summary>
    public bool IsRef => listRefImage.Exists(Shows);

    public void destroy()
    {
        listRefImage.Clear();
        StageObject.Destroy(mSprite);
        StageObject.Destroy(Text2d);
        (mSprite, Text2d) = (null, null);
    }

    // The rows of lists are used again: an image that lives may show somebody else by now.
    private bool Shows(GameImage image) => !image.IsDispose && image.sceneObject && mSprite is not null && image.Texture == mSprite;
}
