using Stage;
using Utils;

namespace BrixGame;

/// <summary>Freed head widgets of one class, which wait below a hidden object for their next use.</summary>
internal sealed class HeadUIPool(GameUIComponent ui)
{
    private const int Capacity = 100;

    private readonly MemoryPool<GameUIComponent> pool = new(Capacity);

    /// <summary>The widget that has waited longest; none when there is none.</summary>
    public GameUIComponent? Alloc()
    {
        while (pool.Count > 0)
        {
            if (pool.Alloc() is { sceneObject.IsDestroyed: false } widget)
                return widget;
        }

        return null;
    }

    public void Free(GameUIComponent widget)
    {
        if (!widget.sceneObject)
            return;

        // At once, without its tweens; and then so that it knows that it is not wanted.
        widget.SetVisible(false);
        widget.Visible = false;
        widget.sceneObject!.Transform.SetParent(ui.sceneObject!.Transform, keepWorld: false);
        if (!pool.Free(widget))
            StageObject.Destroy(widget.sceneObject);
    }

    public void ReleaseAllComponents()
    {
        while (Alloc() is { } widget)
            StageObject.Destroy(widget.sceneObject);
    }
}
