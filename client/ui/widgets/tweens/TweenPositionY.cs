using Stage;

namespace BrixGame;

/// <summary>Moves the object along y alone.</summary>
[ForScripts]
public class TweenPositionY : FloatTween
{
    /// <summary>Whether the values of a UI object are places in the world.</summary>
    public bool worldSpace;

    public override float value
    {
        get => SceneObject.Rect is not { } rect ? Transform.LocalPosition.Y : worldSpace ? rect.Position.Y : rect.AnchoredPosition.Y;
        set
        {
            if (SceneObject.Rect is not { } rect)
                Transform.LocalPosition = Transform.LocalPosition with { Y = value };
            else if (worldSpace)
                rect.Position = rect.Position with { Y = value };
            else
                rect.AnchoredPosition = rect.AnchoredPosition with { Y = value };
        }
    }

    public static TweenPositionY Begin(SceneObject sceneObject, float duration, float y) => BeginTo<TweenPositionY>(sceneObject, duration, y);
}
