using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>The edges of a box. Its data are eight corners: four around one face, then those opposite them.</summary>
public sealed class BounderRender(object? data, Color color, float duration)
    : RenderBase(data is Vector3[] { Length: 8 } corners ? tour.Select(corner => corners[corner]) : null, color, duration)
{
    /// <summary>One stroke that goes along every edge.</summary>
    private static readonly int[] tour = [0, 1, 2, 3, 0, 4, 5, 6, 7, 4, 7, 3, 3, 2, 6, 5, 1];
}
