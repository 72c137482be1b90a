namespace BrixEngine.Grid;

/// <summary>
/// Cells of which the first in their order is always at hand: a heap in which every cell knows its place. A cell is in one set
/// at a time, and keeps its costs meanwhile.
/// </summary>
public sealed class CellSet(bool isOrdered = true)
{
    private readonly List<AStarCell> heap = [];

    public AStarCell? First => heap.Count > 0 ? heap[0] : null;

    public bool Contains(AStarCell cell) => cell.Home.Set == this;

    public void Add(AStarCell cell)
    {
        heap.Add(cell);
        cell.Home = (this, heap.Count - 1);
        if (isOrdered)
            Rise(cell, heap.Count - 1);
    }

    public bool Remove(AStarCell cell)
    {
        if (!Contains(cell))
            return false;

        var (slot, last) = (cell.Home.Slot, heap[^1]);
        heap.RemoveAt(heap.Count - 1);
        cell.Home = default;
        if (last != cell)
            Rise(last, Sink(slot));

        return true;
    }

    public void Clear()
    {
        foreach (var cell in heap)
            cell.Home = default;

        heap.Clear();
    }

    /// <summary>Moves a gap down to the end of the heap, and answers where it is then.</summary>
    private int Sink(int gap)
    {
        for (var child = 2 * gap + 1; child < heap.Count; gap = child, child = 2 * gap + 1)
        {
            if (child + 1 < heap.Count && heap[child + 1].CompareTo(heap[child]) < 0)
                child++;

            Put(heap[child], gap);
        }

        return gap;
    }

    private void Rise(AStarCell cell, int gap)
    {
        for (var parent = (gap - 1) / 2; gap > 0 && cell.CompareTo(heap[parent]) < 0; gap = parent, parent = (gap - 1) / 2)
            Put(heap[parent], gap);

        Put(cell, gap);
    }

    private void Put(AStarCell cell, int slot)
    {
        heap[slot] = cell;
        cell.Home.Slot = slot;
    }
}
