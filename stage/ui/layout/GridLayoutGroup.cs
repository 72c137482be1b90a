/*
 * Arranges the children gathered by the base class in equal cells, filling each row before the
 * next. MeasureLayout reports the size of the whole grid, and ApplyLayout then derives columns and
 * rows again to place each child. Heights rely on the width being settled first, because a
 * flexible grid counts its columns from the rectangle's current width.
 */
using System.Numerics;

namespace Stage;

/// <summary>Places the children in cells of one size, row by row from the upper left or column by column.</summary>
public sealed class GridLayoutGroup : LayoutGroup
{
    private Vector2 cellSize = new(100), spacing;
    private GridConstraint constraint;
    private int constraintCount = 2;

    public Vector2 CellSize { get => cellSize; set => Set(ref cellSize, value); }

    public Vector2 Spacing { get => spacing; set => Set(ref spacing, value); }

    public GridConstraint Constraint { get => constraint; set => Set(ref constraint, value); }

    /// <summary>
    /// At least 1, because Rounds divides by it.
    /// </summary>
    public int ConstraintCount { get => constraintCount; set => Set(ref constraintCount, Math.Max(1, value)); }

    public override void MeasureLayout(int axis)
    {
        base.MeasureLayout(axis);
        int min, preferred;
        if (axis == Axis.Horizontal)
        {
            (min, preferred) = Constraint switch
            {
                GridConstraint.FixedColumnCount => (ConstraintCount, ConstraintCount),
                GridConstraint.FixedRowCount => (Rounds(Children.Count, ConstraintCount), Rounds(Children.Count, ConstraintCount)),
                _ => (1, (int)MathF.Ceiling(MathF.Sqrt(Children.Count))),
            };
        }
        else
            min = preferred = Constraint == GridConstraint.FixedRowCount ? ConstraintCount : Rounds(Children.Count, Columns());
        // The flexible size of -1 means no opinion. A flexible grid accepts one column but prefers
        // a roughly square shape: 7 children ask for 3 columns.
        SetSizes(Extent(min, axis) + Padding.Along(axis), Extent(preferred, axis) + Padding.Along(axis), -1, axis);
    }

    public override void ApplyLayout(int axis)
    {
        // Columns depend on the width alone, so each axis can be placed by itself.
        var columns = Math.Max(1, Math.Min(Columns(), Children.Count));
        var rows = Math.Max(1, Rounds(Children.Count, columns));
        var start = StartOf(Extent(axis == Axis.Horizontal ? columns : rows, axis), axis);
        for (var i = 0; i < Children.Count; i++)
        {
            // With 3 columns, child 4 lands in column 1 and row 1, both counted from 0.
            var cell = axis == Axis.Horizontal ? i % columns : i / columns;
            Place(Children[i], axis, start + cell * (CellSize[axis] + Spacing[axis]), CellSize[axis]);
        }
    }

    /// <summary>
    /// The last gap needs no room, so one spacing is added to the width: 320 pixels hold 3 cells of
    /// 100 with gaps of 10, as 330 / 110. The 0.001 keeps a rounding error from losing a column
    /// that just fits. Cells without any extent give int.MaxValue, which ApplyLayout caps at the
    /// number of children.
    /// </summary>
    private int Columns() => Constraint switch
    {
        GridConstraint.FixedColumnCount => ConstraintCount,
        GridConstraint.FixedRowCount => Math.Max(1, Rounds(Children.Count, ConstraintCount)),
        _ => CellSize.X + Spacing.X <= 0 ? int.MaxValue
            : Math.Max(1, (int)((Rect.Size.X - Padding.Along(0) + Spacing.X + 0.001f) / (CellSize.X + Spacing.X))),
    };

    private float Extent(int cells, int axis) => cells <= 0 ? 0 : cells * CellSize[axis] + (cells - 1) * Spacing[axis];

    /// <summary>
    /// Division rounded up, so 7 children at 3 each give 3. The sum is a long because each can be
    /// int.MaxValue.
    /// </summary>
    private static int Rounds(int count, int each) => (int)(((long)count + each - 1) / each);
}
