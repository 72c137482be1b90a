namespace BrixGame;

/// <summary>The way in which a gradient runs.</summary>
public enum GradientType
{
    Top2Bottom,
    Right2Left,
}
