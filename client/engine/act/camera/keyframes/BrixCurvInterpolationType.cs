namespace BrixEngine.Implement;

/// <summary>How a value runs from a key to the next.</summary>
public enum BrixCurvInterpolationType
{
    Const,
    Linear,
    Bezier,
}
