/*
 * Builds a screen with a clipping view, a column of 5,000 rows in it and two texts in each row.
 * The constructor starts by resetting the stage and the screen, which are shared, so a benchmark
 * should make its list before anything else. It ends with one layout pass, which keeps the costly
 * first one out of the measurements.
 */
using System.Numerics;
using Stage;

namespace Bench.Stage;

/// <summary>A screen with a list of 5,000 rows, each with a picture and two texts.</summary>
internal sealed class LongList
{
    public LongList()
    {
        StageReset.Run(new VirtualClock());
        Screen.Reset(new NoWindow());
        var camera = new SceneObject("camera").Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize, camera.Transform.Position) = (true, 384, new Vector3(0, 0, -100));
        Canvas = new SceneObject("screen", rect: true).Add<Canvas>();
        Canvas.Camera = camera;
        Canvas.SceneObject.Add<CanvasScaler>();
        Canvas.SceneObject.Add<Raycaster>();

        var view = Make<RectClip>(Canvas.SceneObject, new Vector2(600, 1000));
        var rows = Make<VerticalLayoutGroup>(view.SceneObject, new Vector2(600, 0));
        // Sets the column's height from its rows, which is why it is made with height 0.
        rows.SceneObject.Add<ContentSizeFitter>().VerticalFit = FitMode.PreferredSize;
        Content = rows.Rect;
        // With the pivot at the top edge, the column grows downwards and its first row stays in
        // place.
        Content.Pivot = new Vector2(0.5f, 1);
        for (var i = 0; i < 5000; i++)
        {
            var row = Make<Image>(rows.SceneObject, new Vector2(600, 60));
            Make<Text>(row.SceneObject, new Vector2(300, 50)).Content = $"Sack {i}";
            Make<Text>(row.SceneObject, new Vector2(100, 50)).Content = $"{i * 7}";
        }
        Layout.Update();
    }

    public Canvas Canvas { get; }

    public RectTransform Content { get; }

    private static T Make<T>(SceneObject parent, Vector2 size) where T : Component, new()
    {
        var thing = new SceneObject(typeof(T).Name, parent, rect: true);
        thing.Rect!.SizeDelta = size;
        return thing.Add<T>();
    }
}
