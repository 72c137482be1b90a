using System.Numerics;
using Stage;
using Tests.Playing;

namespace Tests.Stage;

/// <summary>A fresh stage with a real window, whose pictures can be looked at. It needs no display.</summary>
public abstract class PictureFixture : StageFixture
{
    private static readonly SdlWindow window = new("Tests");

    protected PictureFixture() : base(Open())
    {
        // Pictures of the last test's size are none of this one's business.
        if (Screen.Size != new Vector2(432, 768))
            Screen.Resize(432, 768);
    }

    public override void Dispose()
    {
        base.Dispose();
        // Tests without pictures would draw them all the same, and the next one with them may run on another thread.
        window.LetGo();
        GC.SuppressFinalize(this);
    }

    private protected static SdlHand Hand { get; } = new();

    private static SdlWindow Open()
    {
        window.TakeOver();
        return window;
    }

    /// <summary>A camera that shows one world unit as 100 pixels, the window's middle at 0, 0.</summary>
    protected static Camera MakeCamera(float order = 0, CameraClear clear = CameraClear.Color)
    {
        var camera = new SceneObject("camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -20);
        camera.IsOrthographic = true;
        camera.OrthographicSize = 3.84f;
        (camera.Order, camera.Clear, camera.Background) = (order, clear, Color.Black);
        return camera;
    }

    /// <summary>A plain square of one colour, two world units wide.</summary>
    protected static SpriteRenderer MakeSquare(Color color, Vector3 at = default, int order = 0)
    {
        var renderer = new SceneObject("square").Add<SpriteRenderer>();
        renderer.Sprite = new Sprite(Texture.White, new Rect(0, 0, 1, 1), new Vector2(0.5f), pixelsPerUnit: 0.5f);
        (renderer.Color, renderer.SortingOrder, renderer.Transform.Position) = (color, order, at);
        return renderer;
    }

    /// <summary>The colour that the window shows at a place in the world of <see cref="MakeCamera"/>, as "rrggbb".</summary>
    protected static string ColorAt(float x, float y) => ColorAt(Rendering.Screen!, 216 + x * 100, 384 + y * 100);

    /// <summary>The colour of a pixel, counted from the lower left, as "rrggbb".</summary>
    protected static string ColorAt(RenderTexture picture, float x, float y)
    {
        var at = ((int)y * picture.Width + (int)x) * 4;
        return Convert.ToHexStringLower(Rendering.Read(picture), at, 3);
    }
}
