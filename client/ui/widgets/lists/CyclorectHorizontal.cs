/*
 * Measures the list along X and decides at which edge columns are added or given back.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A recycling list whose columns follow each other to the right.</summary>
public class CyclorectHorizontal : Cyclorect
{
    protected override int directionSign => 1;

    protected override float GetSize(RectTransform cell) => SizeAlong(cell, Axis.Horizontal);

    protected override float GetDimension(Vector2 vector) => vector.X;

    /// <summary>
    /// Negative, so a column of 50 added at the start moves the content 50 left and the others stay
    /// put.
    /// </summary>
    protected override Vector2 GetVector(float size) => new(-size, 0);

    protected override bool UpdateItems(Rect view, Rect content)
    {
        var changed = false;
        // MeasureNew keeps the threshold above a new column's size, so one just added is not given
        // back at once.
        if (view.MaxX > content.MaxX)
            changed = NewItemAtEnd();
        else if (view.MaxX < content.MaxX - threshold)
            changed = DeleteItemAtEnd();

        // Tested whatever happened at the right, so both ends can change in one call.
        if (view.MinX < content.MinX)
            changed |= NewItemAtStart();
        else if (view.MinX > content.MinX + threshold)
            changed |= DeleteItemAtStart();
        return changed;
    }
}
