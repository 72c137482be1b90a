using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A view of something larger, which others may move.</summary>
public class GameScrollView : GameUIComponent
{
    private RectTransform? CacheRectTransform;
    private Vector2 SaveOriginPoint;

    /// <summary>What is moved: the first child.</summary>
    public RectTransform GetRectTransform() => CacheRectTransform ??= sceneObject!.Transform.Child(0).SceneObject.UseRect();

    /// <summary>Where the content lies when the list is at its beginning.</summary>
    public Vector2 GetScrollRectOriPos()
    {
        if (SaveOriginPoint == Vector2.Zero)
            SaveOriginPoint = GetRectTransform().AnchoredPosition;
        return SaveOriginPoint;
    }

    /// <summary>Centres a view that is narrower than the given width, and takes the content's place as its beginning.</summary>
    public void ResetScrollViewPos(int layoutWidth)
    {
        var content = GetRectTransform();
        var width = Widget!.SizeDelta.X;
        if (width <= layoutWidth)
        {
            if (content.Pivot != new Vector2(0.5f))
                return;
            content.AnchoredPosition = content.AnchoredPosition with { X = (layoutWidth - width) / 2 };
        }

        SaveOriginPoint = content.AnchoredPosition;
    }

    /// <summary>Moves the content by a way.</summary>
    public void SrollViewMove(float x, float y) => GetRectTransform().AnchoredPosition += new Vector2(x, y);
}
