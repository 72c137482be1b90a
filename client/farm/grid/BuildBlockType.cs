namespace Plotmere;

/// <summary>The footprints of buildings: ten times the width plus the height, in cells.</summary>
public enum BuildBlockType
{
    None = 0,
    _1X1 = 11,
    _1X2 = 12,
    _1X3 = 13,
    _1X4 = 14,
    _2X1 = 21,
    _2X2 = 22,
    _2X3 = 23,
    _2X4 = 24,
    _2X5 = 25,
    _3X1 = 31,
    _3X2 = 32,
    _3X3 = 33,
    _3X4 = 34,
    _3X5 = 35,
    _4X1 = 41,
    _4X2 = 42,
    _4X3 = 43,
    _4X4 = 44,
    _4X5 = 45,
    _4X6 = 46,
}
