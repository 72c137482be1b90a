using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Scales the object.</summary>
[ForScripts]
public class TweenScale : ValueTween<Vector3>
{
    public bool updateTable;

    public TweenScale() => from = to = Vector3.One;

    public override Vector3 value { get => Transform.LocalScale; set => Transform.LocalScale = value; }

    /// <param name="cacheTweenScale">The tween to use again, if there is one.</param>
    public static TweenScale Begin(SceneObject sceneObject, float duration, Vector3 scale, TweenScale? cacheTweenScale = null) =>
        BeginTo(sceneObject, duration, scale, cacheTweenScale);

    protected override Vector3 Mix(float factor) => from * (1 - factor) + to * factor;
}
