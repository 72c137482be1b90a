/*
 * Computes an angle for each child from its index and the number of children, then turns it into a
 * position on the circle, one axis at a time. ApplyLayout does the placing and AngleOf picks the
 * angle according to startCorner.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Places the children on a circle around the middle of its rectangle.</summary>
public class CurveLayoutGroup : LayoutGroup
{
    private const float DegreesPerRadian = 57.29578f;

    private Corner m_StartCorner = Corner.CenterToBorder;
    private Vector2 m_CellSize = new(100);
    private float m_RadiusValue = 200, m_StartAngle = 180, m_AngleStep = 200;

    /// <summary>How the children follow each other from the first angle on.</summary>
    public enum Corner
    {
        UpperToDown,
        DownToUpper,

        /// <summary>To both sides by turns.</summary>
        CenterToBorder,
    }

    public Corner startCorner { get => m_StartCorner; set => Set(ref m_StartCorner, value); }

    public Vector2 cellSize { get => m_CellSize; set => Set(ref m_CellSize, value); }

    public float RadiusValue { get => m_RadiusValue; set => Set(ref m_RadiusValue, value); }

    /// <summary>Degrees: 0 is below the middle, 90 to its right, 180 above it.</summary>
    public float StartAngle { get => m_StartAngle; set => Set(ref m_StartAngle, value); }

    /// <summary>Degrees between neighbours.</summary>
    public float AngleStep { get => m_AngleStep; set => Set(ref m_AngleStep, value); }

    public override void MeasureLayout(int axis)
    {
        base.MeasureLayout(axis);
        // The figures are the same whatever the children, cell size or radius, so none of these
        // changes the size asked for.
        SetSizes(0, 0, -1, axis);
    }

    public override void ApplyLayout(int axis)
    {
        for (var i = 0; i < Children.Count; i++)
        {
            var angle = AngleOf(i) / DegreesPerRadian;
            // Sine gives the way across, cosine the way down. With a width of 600, cells of 100, a
            // radius of 200 and 90 degrees, the child starts at 250 + 200 = 450.
            var offset = MathF.Floor((axis == Axis.Horizontal ? MathF.Sin(angle) : MathF.Cos(angle)) * m_RadiusValue);
            Place(Children[i], axis, (Rect.Size[axis] - m_CellSize[axis]) / 2 + offset, m_CellSize[axis]);
        }
    }

    private float AngleOf(int index)
    {
        var side = index % 2 == 1 ? 1 : -1;
        // With a start of 180 and a step of 30, three children get 180, 210 and 150. An even
        // number leaves the middle free: four get 165, 195, 135 and 225.
        var fromMiddle = Children.Count % 2 == 1 ? (index + 1) / 2 : index / 2 + 0.5f;
        return m_StartCorner switch
        {
            Corner.UpperToDown => m_StartAngle + index * m_AngleStep,
            Corner.DownToUpper => m_StartAngle - index * m_AngleStep,
            Corner.CenterToBorder => m_StartAngle + side * fromMiddle * m_AngleStep,
            _ => 0,
        };
    }
}
