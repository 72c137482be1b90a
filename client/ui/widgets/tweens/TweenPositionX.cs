using Stage;

namespace BrixGame;

/// <summary>Moves the object along x alone.</summary>
[ForScripts]
public class TweenPositionX : FloatTween
{
    /// <summary>Whether the values of a UI object are places in the world.</summary>
    public bool worldSpace;

    public override float value
    {
        get => SceneObject.Rect is not { } rect ? Transform.LocalPosition.X : worldSpace ? rect.Position.X : rect.AnchoredPosition.X;
        set
        {
            if (SceneObject.Rect is not { } rect)
                Transform.LocalPosition = Transform.LocalPosition with { X = value };
            else if (worldSpace)
                rect.Position = rect.Position with { X = value };
            else
                rect.AnchoredPosition = rect.AnchoredPosition with { X = value };
        }
    }

    public static TweenPositionX Begin(SceneObject sceneObject, float duration, float x) => BeginTo<TweenPositionX>(sceneObject, duration, x);
}
