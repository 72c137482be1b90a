/*
 * Writes whole numbers to the X of the rectangle's SizeDelta and keeps its Y.
 */
using Stage;

namespace BrixGame;

/// <summary>Changes the width of a UI object.</summary>
[ForScripts]
public class TweenWidth : IntTween
{
    public bool updateTable;

    public override int value
    {
        // The cast cuts towards zero: 120.9 is read as 120.
        get => (int)SceneObject.UseRect().SizeDelta.X;
        set => SceneObject.UseRect().SizeDelta = SceneObject.UseRect().SizeDelta with { X = value };
    }

    public static TweenWidth Begin(RectTransform rect, float duration, int width) => BeginTo<TweenWidth>(rect.SceneObject, duration, width);
}
