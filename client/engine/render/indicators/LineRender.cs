using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>A straight line. Its data are both ends.</summary>
public sealed class LineRender(object? data, Color color, float duration) : RenderBase(data is Vector3[] { Length: 2 } ends ? ends : null, color, duration);
