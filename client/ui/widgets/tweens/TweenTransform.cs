using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Moves, turns and scales the object from one place to another.</summary>
[ForScripts]
public class TweenTransform : UITweener
{
    /// <summary>None for where the object is when the tween begins.</summary>
    public Transform? from;

    public Transform? to;

    /// <summary>Whether the object belongs to <see cref="to"/> in the end.</summary>
    public bool parentWhenFinished;

    private (Vector3 Position, Quaternion Rotation, Vector3 Scale)? start;

    public static TweenTransform Begin(SceneObject sceneObject, float duration, Transform to) => Begin(sceneObject, duration, null, to);

    public static TweenTransform Begin(SceneObject sceneObject, float duration, Transform? from, Transform to)
    {
        var tween = Begin<TweenTransform>(sceneObject, duration);
        (tween.from, tween.to, tween.start) = (from, to, null);
        if (duration <= 0)
            tween.JumpToEnd();
        return tween;
    }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        if (!to)
            return;
        start ??= Of(Transform);
        var (a, b) = (from ? Of(from!) : start.Value, Of(to!));
        Transform.Position = a.Position * (1 - factor) + b.Position * factor;
        Transform.LocalScale = a.Scale * (1 - factor) + b.Scale * factor;
        Transform.Rotation = Quaternion.Slerp(a.Rotation, b.Rotation, factor);
        if (parentWhenFinished && isFinished)
            Transform.SetParent(to);
    }

    private static (Vector3 Position, Quaternion Rotation, Vector3 Scale) Of(Transform place) => (place.Position, place.Rotation, place.LocalScale);
}
