/*
 * Writes whole numbers to the Y of the rectangle's SizeDelta and keeps its X.
 */
using Stage;

namespace BrixGame;

/// <summary>Changes the height of a UI object.</summary>
[ForScripts]
public class TweenHeight : IntTween
{
    public bool updateTable;

    public override int value
    {
        // The cast drops the fraction: 99.7 is read as 99.
        get => (int)SceneObject.UseRect().SizeDelta.Y;
        set => SceneObject.UseRect().SizeDelta = SceneObject.UseRect().SizeDelta with { Y = value };
    }

    public static TweenHeight Begin(RectTransform rect, float duration, int height) => BeginTo<TweenHeight>(rect.SceneObject, duration, height);
}
