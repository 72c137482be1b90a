namespace Plotmere;

/// <summary>The order in which the map editor draws a group's objects.</summary>
public enum DrawOrderType
{
    UnknownOrder = -1,
    TopDown,
    IndexOrder,
}
