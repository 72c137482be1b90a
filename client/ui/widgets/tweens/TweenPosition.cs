using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Moves the object: a UI object by its anchored position, any other in its parent.</summary>
[ForScripts]
public class TweenPosition : ValueTween<Vector3>
{
    /// <summary>Whether the values are places in the world.</summary>
    public bool worldSpace;

    public override Vector3 value
    {
        get => GetPlace(worldSpace);
        set => SetPlace(value, worldSpace);
    }

    public static TweenPosition Begin(SceneObject sceneObject, float duration, Vector3 pos) => BeginTo<TweenPosition>(sceneObject, duration, pos);

    protected override Vector3 Mix(float factor) => from * (1 - factor) + to * factor;
}
