/*
 * Maps a shape to a new renderer, whose base constructor puts its line into the world at once.
 */
using Stage;

namespace BrixEngine;

/// <summary>Makes an indicator by its shape.</summary>
public static class IndicatorFactory
{
    /// <summary>
    /// An unknown kind gives null, which DrawIndicator skips.
    /// </summary>
    public static RenderBase? CreateIndicator(ERenderType kind, object? data, Color color, float duration) => kind switch
    {
        ERenderType.EBound => new BounderRender(data, color, duration),
        ERenderType.ECircle => new CircleRender(data, color, duration),
        ERenderType.ELine => new LineRender(data, color, duration),
        _ => null,
    };
}
