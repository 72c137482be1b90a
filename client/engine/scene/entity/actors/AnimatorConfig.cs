namespace BrixEngine;

/// <summary>How an animator is told the common movements.</summary>
public static class AnimatorConfig
{
    private const string MoveTime = "MoveTime";

    private static readonly Dictionary<AnimationType, AnimatorParam> parameters = new()
    {
        [AnimationType.Stand] = new(MoveTime, -1f, AnimatorParamType.TypeFloat),
        [AnimationType.Run] = new(MoveTime, 1f, AnimatorParamType.TypeFloat),
    };

    /// <summary>The parameter that starts the movement; most have none.</summary>
    public static AnimatorParam? GetParam(AnimationType type) => parameters.GetValueOrDefault(type);
}
