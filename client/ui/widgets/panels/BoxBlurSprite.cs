/*
 * Renders the main camera, if there is one, and then the UI camera into one half-size render
 * texture, with the blur filter on only for the second pass. OnEnableDraw runs the whole path: the
 * result is read back into a texture, made opaque and shown as this image's sprite. Render
 * texture, picture and screen size are static, so a later picture of the same size replaces the
 * pixels that other instances show. The getter of BlurRenderTexture sets the size that Cover
 * needs, so it has to run first.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Covers the screen with a blurred picture of what it showed at one moment. All such images share one picture.</summary>
public class BoxBlurSprite : Image
{
    /// <summary>No picture is taken while this image has no sprite.</summary>
    public Image? waitImage;

    private static readonly Color ClearRTColor = new(0, 0, 0, 0);

    private static int ScreenWidth, ScreenHeight;
    private static RenderTexture? _RenderTexture;
    private static Texture? spriteTexture2D;

    /// <summary>Half as wide and high as the screen.</summary>
    public static RenderTexture BlurRenderTexture
    {
        get
        {
            if (_RenderTexture && Camera.ScreenSize == new Vector2(ScreenWidth, ScreenHeight))
                return _RenderTexture!;
            Destroy(_RenderTexture);
            (ScreenWidth, ScreenHeight) = ((int)Camera.ScreenSize.X, (int)Camera.ScreenSize.Y);
            // Integer division drops the odd pixel: 1125 x 2436 gives 562 x 1218.
            return _RenderTexture = new RenderTexture(ScreenWidth / 2, ScreenHeight / 2, depthBits: 1, "blurred screen");
        }
    }

    public static Camera UICamera => FrameMgr.Instance.UICamera!;

    public static BlurFilter Blurry => UICamera.SceneObject.GetOrAdd<BlurFilter>();

    /// <summary>Takes the picture.</summary>
    public void OnEnableDraw()
    {
        Enabled = !waitImage || waitImage!.Sprite;
        if (!Enabled)
            return;

        var target = BlurRenderTexture;
        if (Camera.Main is { } main)
            Draw(main, target, main.Clear == CameraClear.Sky ? CameraClear.Sky : CameraClear.Color);
        // The filter blurs both: the screens are drawn over the scene's picture.
        Blurry.Enabled = true;
        // Clearing only depth keeps the scene's colours beneath the UI; with no main camera,
        // colour is cleared too, or the last picture would remain.
        Draw(UICamera, target, Camera.Main ? CameraClear.Depth : CameraClear.Color);
        Blurry.Enabled = false;

        Cover(ReadBack(target));
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // Only the sprite belongs to this image; its texture is shared and stays.
        Destroy(Sprite);
        Sprite = null;
    }

    private static void Draw(Camera camera, RenderTexture target, CameraClear clear)
    {
        var before = (camera.Target, camera.Clear, camera.Background);
        if (camera.Clear != CameraClear.Color)
            camera.Background = ClearRTColor;
        (camera.Target, camera.Clear) = (target, clear);
        camera.Render();
        (camera.Target, camera.Clear, camera.Background) = before;
    }

    private static Texture ReadBack(RenderTexture target)
    {
        if (!spriteTexture2D || (spriteTexture2D!.Width, spriteTexture2D.Height) != (target.Width, target.Height))
        {
            Destroy(spriteTexture2D);
            spriteTexture2D = new Texture(target.Width, target.Height, name: "blurred screen");
        }

        var pixels = Rendering.Read(target);
        // The sharp original must not shine through.
        for (var alpha = 3; alpha < pixels.Length; alpha += 4)
            pixels[alpha] = byte.MaxValue;
        spriteTexture2D.Pixels = pixels;
        return spriteTexture2D;
    }

    private void Cover(Texture picture)
    {
        // The same texture already carries the new pixels, so sprite and layout are redone only
        // for another texture.
        if (Sprite?.Texture == picture)
            return;
        Destroy(Sprite);
        Sprite = new Sprite(picture, picture.Name);

        var middle = new Vector2(0.5f);
        var size = Rect.Size;
        Rect.SetAnchors(middle, middle);
        Rect.Pivot = middle;
        // Converts pixels to canvas units: a 2000 x 2000 screen, reference 1000 x 500 and Match
        // 0.5 give units 0.5 and 0.25, factor 0.375 and size 750 x 750.
        if (GetInParents<CanvasScaler>(includeInactive: true) is { } scaler)
        {
            var screen = new Vector2(ScreenWidth, ScreenHeight);
            var units = scaler.ReferenceResolution / screen;
            size = screen * float.Lerp(units.X, units.Y, scaler.Match);
        }

        Rect.SizeDelta = size;
    }
}
