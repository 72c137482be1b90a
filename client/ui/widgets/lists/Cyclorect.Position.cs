using Stage;

namespace BrixGame;

/// <content>
/// The place in the whole list: 0 at the first entry and 1 at the last, also from top to bottom. Entries without a cell count
/// as large as the cells are on average.
/// </content>
public abstract partial class Cyclorect
{
    /// <summary>Each step towards a place brings other cells, and with them a better guess.</summary>
    private const int MaxGuesses = 4;

    private int CellCount => itemTypeEnd - itemTypeStart;

    private bool HasCells => totalCount > 0 && CellCount > 0;

    private float EntrySize => GetDimension(Areas.Content.Size) / CellCount;

    private float HiddenLength => LengthAlong(ListAxis) - GetDimension(Areas.View.Size);

    /// <summary>How much of the list lies before the view.</summary>
    private float PassedLength =>
        EntrySize * itemTypeStart + (directionSign < 0 ? Areas.Content.MaxY - Areas.View.MaxY : Areas.View.MinX - Areas.Content.MinX);

    protected override float LengthAlong(int axis) => axis == ListAxis && HasCells ? EntrySize * totalCount : base.LengthAlong(axis);

    protected override float NormalizedAlong(int axis)
    {
        if (!HasCells)
            return 0.5f;
        if (axis != ListAxis)
            return base.NormalizedAlong(axis);
        Measure(updatesItems: false);
        if (HiddenLength <= 0.01f)
            return PassedLength > 0 ? 1 : 0;
        return PassedLength / HiddenLength;
    }

    protected override void MoveToNormalized(float share, int axis)
    {
        if (!HasCells)
            return;
        if (axis != ListAxis)
        {
            base.MoveToNormalized(share, axis);
            return;
        }

        Layout.RebuildMarked();
        Measure(updatesItems: false);
        for (var guess = 0; guess < MaxGuesses && HasCells; guess++)
        {
            var way = share * Math.Max(0, HiddenLength) - PassedLength;
            if (MathF.Abs(way) <= 0.01f)
                return;
            StopMovement();
            if (SkipRows(way))
                continue;
            Content!.AnchoredPosition += GetVector(way);
            Measure();
        }
    }

    /// <summary>Covers most of a long way by letting the cells show other entries. Answers whether it did.</summary>
    private bool SkipRows(float way)
    {
        var lastStart = (Math.Max(0, totalCount - CellCount) + CellsPerRow - 1) / CellsPerRow * CellsPerRow;
        var rows = (int)(way / EntrySize / CellsPerRow);
        var start = Math.Clamp(itemTypeStart + rows * CellsPerRow, 0, lastStart);
        if (IsFlipped || Math.Abs(start - itemTypeStart) <= CellCount)
            return false;
        ShowFrom(start);
        Layout.RebuildMarked();
        Measure(updatesItems: false);
        return true;
    }
}
