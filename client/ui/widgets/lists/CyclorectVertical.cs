using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A recycling list whose rows follow each other downwards.</summary>
public class CyclorectVertical : Cyclorect
{
    protected override int directionSign => -1;

    protected override float GetSize(RectTransform cell) => SizeAlong(cell, Axis.Vertical);

    protected override float GetDimension(Vector2 vector) => vector.Y;

    protected override Vector2 GetVector(float size) => new(0, size);

    protected override bool UpdateItems(Rect view, Rect content)
    {
        // The lower edge first; which end of the entries lies there depends on how the content is turned.
        var isFlipped = IsFlipped;
        bool changed;
        if (view.MinY < content.MinY + 1)
            changed = isFlipped ? NewItemAtStart() : NewItemAtEnd();
        else if (view.MinY > content.MinY + threshold)
            changed = isFlipped ? DeleteItemAtStart() : DeleteItemAtEnd();
        else
            changed = CompleteLastRow();

        if (view.MaxY > content.MaxY - 1)
            changed |= isFlipped ? NewItemAtEnd() : NewItemAtStart();
        else if (view.MaxY < content.MaxY - threshold)
            changed |= isFlipped ? DeleteItemAtEnd() : DeleteItemAtStart();
        return changed;
    }

    /// <summary>A grid that has gained entries has gaps in its last row.</summary>
    private bool CompleteLastRow()
    {
        var missing = Math.Min((CellsPerRow - itemTypeEnd % CellsPerRow) % CellsPerRow, totalCount - itemTypeEnd);
        return missing > 0 && NewItemAtEnd(missing);
    }
}
