using System.Numerics;

namespace Stage;

/// <summary>What a camera has to draw, gathered from its renderers and sorted before it is drawn.</summary>
public sealed class DrawQueue
{
    private DrawItem[] items = new DrawItem[256];

    public int Count { get; private set; }

    public ReadOnlySpan<DrawItem> Items => items.AsSpan(0, Count);

    /// <summary>Adds one draw. Draws with equal keys keep the order in which they were added.</summary>
    public void Add(in DrawItem item)
    {
        if (Count == items.Length)
            Array.Resize(ref items, Count * 2);
        items[Count] = item;
        items[Count].Sequence = Count;
        Count++;
    }

    public void Clear()
    {
        Array.Clear(items, 0, Count);
        Count = 0;
    }

    /// <summary>By sorting layer, sorting order, queue, depth (solid things front to back, others back to front), then as added.</summary>
    public void Sort() => items.AsSpan(0, Count).Sort(static (a, b) =>
    {
        var by = a.SortingLayer.CompareTo(b.SortingLayer);
        if (by == 0)
            by = a.SortingOrder.CompareTo(b.SortingOrder);
        if (by == 0)
            by = a.Queue.CompareTo(b.Queue);
        if (by == 0)
            by = a.Queue < 2500 ? a.Depth.CompareTo(b.Depth) : b.Depth.CompareTo(a.Depth);
        return by != 0 ? by : a.Sequence.CompareTo(b.Sequence);
    });
}
