using Stage;

namespace BrixGame;

/// <summary>A panel with a canvas of its own, and so with its own place in the order of drawing.</summary>
[ForScripts]
public class GameCanvasUIComponent : GameUIComponent
{
    protected Canvas? mCanvas;

    private int mSortingOrder;

    public int CanvasSortingOrder
    {
        get => mCanvas ? mCanvas!.SortingOrder : mSortingOrder;
        set
        {
            mSortingOrder = value;
            if (!mCanvas)
                return;
            mCanvas!.OverrideSorting = true;
            mCanvas.SortingOrder = value;
        }
    }

    protected override void OnInit() => mCanvas = sceneObject!.Get<Canvas>();
}
