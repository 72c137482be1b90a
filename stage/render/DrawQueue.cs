namespace Stage;

/// <summary>What a camera has to draw, gathered from its renderers and sorted before it is drawn.</summary>
public sealed class DrawQueue
{
    private DrawItem[] items = new DrawItem[256];
    private DrawKey[] keys = new DrawKey[256];

    public int Count { get; private set; }

    /// <summary>What changes or leaves out the draws that are added.</summary>
    internal Replacement? Replacement { get; set; }

    /// <summary>The draws in their order: as added until <see cref="Sort"/>, then as sorted.</summary>
    public ref readonly DrawItem this[int place] => ref items[keys[place].Item];

    /// <summary>Adds one draw. Draws with equal keys keep the order in which they were added.</summary>
    public void Add(in DrawItem item)
    {
        if (Replacement?.Takes(item.Material) == false)
            return;
        if (Count == items.Length)
        {
            Array.Resize(ref items, Count * 2);
            Array.Resize(ref keys, Count * 2);
        }
        items[Count] = item;
        if (Replacement is { } replacement)
            items[Count].Material = item.Material.DrawnWith(replacement.Shader);
        keys[Count] = new DrawKey(item, Count);
        Count++;
    }

    public void Clear()
    {
        Array.Clear(items, 0, Count);
        Count = 0;
    }

    /// <summary>By sorting layer, sorting order, queue, depth (solid things front to back, others back to front), then as added.</summary>
    public void Sort() => keys.AsSpan(0, Count).Sort();
}
