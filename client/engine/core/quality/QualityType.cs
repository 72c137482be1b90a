namespace BrixEngine;

/// <summary>How much the picture may cost.</summary>
public enum QualityType
{
    Low,
    Mid,
    Height,
}
