/*
 * Draws small scenes and compares single pixels with expected colours, to check masks, clips,
 * drawing order and sharp letters. The constructor sets up a camera on black and one root canvas;
 * a test adds images with Make, runs Frames and reads the picture with At. Positions are offsets
 * from the middle of the canvas, y upwards. Reading needs a frame after each change, since At
 * looks at what was last drawn.
 */
using System.Numerics;
using Stage;

namespace Tests.Stage.UI;

[Collection("stage")]
public sealed class UIPictureTests : PictureFixture
{
    private readonly Canvas canvas;

    public UIPictureTests()
    {
        // The half height of 384 is also what At adds to y, which makes a unit a pixel. Change the
        // two together.
        var camera = new SceneObject("camera").Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize, camera.Background) = (true, 384, Color.Black);
        camera.Transform.Position = new Vector3(0, 0, -100);
        canvas = MakeCanvas(null, 0);
        canvas.Camera = camera;
    }

    [Fact]
    public void A_mask_cuts_to_the_shape_of_its_sprite_and_a_clip_to_its_rectangle()
    {
        var mask = Make(canvas.SceneObject, "#ffffff", 0, 0, 100, 100);
        mask.Sprite = Disc();
        // The white disc only lends its shape and is not drawn itself, so no white pixel is
        // expected below.
        mask.SceneObject.Add<Mask>().ShowsGraphic = false;
        Make(mask.SceneObject, "#ff0000", 0, 0, 200, 200);
        var clip = new SceneObject("clip", mask.SceneObject, rect: true);
        clip.Rect!.AnchoredPosition = new Vector2(25, 0);
        clip.Rect.SizeDelta = new Vector2(50, 300);
        clip.Add<RectClip>();
        // Reaches from x -75 to 125, but the clip leaves only 0 to 50 of it and the disc cuts that
        // once more.
        Make(clip, "#00ff00", 0, 0, 200, 200);
        // Left whole, and moved with the rest.
        Make(clip, "#0000ff", 0, 100, 40, 40).IsMaskable = false;
        Frames(2);

        // The disc has a radius of 50. (-30, 0) is in it but left of the clip, (30, 0) is in both.
        // (45, 45) lies in the clip but about 64 from the middle, so the disc cuts it. (25, 100)
        // is outside the disc and blue because that image ignores masks.
        Assert.Equal(["ff0000", "00ff00", "000000", "000000", "000000", "0000ff"], [At(-30, 0), At(30, 0), At(45, 45), At(-60, 0), At(60, 0), At(25, 100)]);
        // Everything hangs below the mask, so each colour moves by 100: the red seen at -30 is now
        // at 70, the blue at 125.
        mask.Rect.AnchoredPosition = new Vector2(100, 0);
        Frames();
        Assert.Equal(["000000", "ff0000", "0000ff"], [At(-30, 0), At(70, 0), At(125, 100)]);
    }

    [Fact]
    public void Canvases_models_and_sprites_lie_over_each_other_by_their_orders_alone()
    {
        Make(canvas.SceneObject, "#ff0000", 0, 0, 300, 300);
        var over = MakeCanvas(canvas.SceneObject, 4);
        over.OverrideSorting = true;
        // Covers x from -80 to -20, so At(-50, 0) sees this canvas and At(50, 0) the red one below
        // it.
        Make(over.SceneObject, "#0000ff", -50, 0, 60, 300);

        var cube = new SceneObject("model", canvas.SceneObject).Add<MeshRenderer>();
        cube.Mesh = Quads.FullPicture();
        cube.SharedMaterial = StandardMaterials.Sprite;
        cube.Transform.LocalScale = new Vector3(100, 50, 1);
        // The canvases have the orders 0 and 4. A model at -1 lies under both, at 2 between them,
        // and at 5 over both, where it is white at both points.
        foreach (var (order, shown, covered) in new[] { (-1, "ff0000", "0000ff"), (2, "ffffff", "0000ff"), (5, "ffffff", "ffffff") })
        {
            cube.SortingOrder = order;
            Frames(2);
            Assert.Equal((shown, covered), (At(50, 0), At(-50, 0)));
        }
    }

    [Fact]
    public void A_clipped_list_over_a_model_leaves_the_rest_of_the_picture_whole()
    {
        Make(canvas.SceneObject, "#ff0000", 0, 0, 300, 300);
        var model = new SceneObject("model").Add<MeshRenderer>();
        (model.Mesh, model.SharedMaterial, model.SortingOrder) = (Quads.FullPicture(), StandardMaterials.Lit, -1);
        var clip = new SceneObject("clip", canvas.SceneObject, rect: true);
        clip.Rect!.SizeDelta = new Vector2(50);
        clip.Add<RectClip>();
        Make(clip, "#00ff00", 0, 0, 200, 200);
        Frames(2);

        // The clip spans 25 units to each side. The point at 80 is outside of it but on the red
        // image, which must be neither cut nor covered by the model.
        Assert.Equal(("00ff00", "ff0000"), (At(0, 0), At(80, 0)));
    }

    [Fact]
    public void Letters_are_sharp_wherever_they_stand()
    {
        var text = new SceneObject("text", canvas.SceneObject, rect: true).Add<Text>();
        (text.Content, text.FontSize, text.Alignment) = ("I", 200, Alignment.MiddleCenter);
        text.Rect.SizeDelta = new Vector2(300);
        // Fractions would put the edge of the letter between two rows of pixels, which shows as a
        // grey row.
        foreach (var offset in (float[])[0, 0.3f, 0.5f])
        {
            text.Rect.AnchoredPosition = new Vector2(0, offset);
            Frames(2);
            // The foot of the letter is a straight edge: at most one row of pixels may be half covered.
            var half = Enumerable.Range(-100, 100).Select(y => At(0, y)).Count(c => c is not ("000000" or "ffffff"));
            // The column runs from y -100 to -1, the lower half only, so it crosses the foot of
            // the letter but not its top.
            Assert.InRange(half, 0, 1);
        }
    }

    /// <summary>
    /// Sets no camera; the constructor gives one to the root canvas alone.
    /// </summary>
    private static Canvas MakeCanvas(SceneObject? parent, int order)
    {
        var canvas = new SceneObject("canvas", parent, rect: true) { Layer = LayerDef.UI }.Add<Canvas>();
        canvas.SortingOrder = order;
        return canvas;
    }

    private static Image Make(SceneObject parent, string color, float x, float y, float width, float height)
    {
        var image = new SceneObject("image", parent, rect: true).Add<Image>();
        // A colour that cannot be read ends the test here, before it could look like a fault in
        // drawing.
        Assert.True(Color.TryParse(color, out var paint));
        (image.Color, image.Rect.AnchoredPosition, image.Rect.SizeDelta) = (paint, new Vector2(x, y), new Vector2(width, height));
        return image;
    }

    /// <summary>
    /// The middle lies between pixels 31 and 32, hence 31.5. Pixel (0, 31) is about 31.5 away and
    /// becomes opaque white; the corner (0, 0) is about 44.5 away and stays transparent.
    /// </summary>
    private static Sprite Disc()
    {
        var pixels = new byte[64 * 64 * 4];
        for (var i = 0; i < 64 * 64; i++)
            if (new Vector2(i % 64 - 31.5f, i / 64 - 31.5f).Length() < 32)
                pixels.AsSpan(i * 4, 4).Fill(255);
        return new Sprite(new Texture(64, 64, pixels));
    }

    private static string At(float x, float y) => ColorAt(Rendering.Screen!, 216 + x, 384 + y);
}
