namespace BrixEngine;

/// <summary>The shapes of indicators.</summary>
public enum ERenderType
{
    EBound,
    ECircle,
    ELine,
}
