using System.Numerics;
using Stage;

namespace Tests.Stage.UI;

/// <summary>A canvas of 720 x 1280 units in a picture of half that size, seen by a camera for which a unit is a pixel.</summary>
public abstract class UIFixture : StageFixture
{
    protected UIFixture()
    {
        Window.Resize(360, 640, false);
        UICamera = new SceneObject("camera").Add<Camera>();
        UICamera.IsOrthographic = true;
        UICamera.OrthographicSize = 320;
        UICamera.Transform.Position = new Vector3(0, 0, -100);
        Root = NewCanvas("canvas");
    }

    protected Camera UICamera { get; }

    protected Canvas Root { get; }

    protected Canvas NewCanvas(string name, int order = 0)
    {
        var thing = new SceneObject(name, rect: true) { Layer = LayerDef.UI };
        var canvas = thing.Add<Canvas>();
        canvas.Camera = UICamera;
        canvas.SortingOrder = order;
        thing.Add<CanvasScaler>();
        thing.Add<Raycaster>();
        return canvas;
    }

    protected static T Add<T>(Component parent, string name, float x = 0, float y = 0, float width = 100, float height = 100) where T : Component, new()
    {
        var thing = new SceneObject(name, parent.SceneObject, rect: true);
        thing.Rect!.SizeDelta = new Vector2(width, height);
        thing.Rect.AnchoredPosition = new Vector2(x, y);
        return thing.Add<T>();
    }

    /// <summary>The pixel at which the middle of the canvas plus an offset in canvas units is seen.</summary>
    protected static Vector2 At(float x, float y) => new(180 + x / 2, 320 + y / 2);

    protected static string? NameAt(float x, float y) => Pointers.Pick(At(x, y), out var hit) ? hit.Graphic.Name : null;
}
