using System.Numerics;
using Plotmere;

namespace Utils;

/// <summary>Positions of the tile map as vectors of the scene.</summary>
public static class V3Chg
{
    public static Vector3 FV3ToVector3(FV3 v) => new((float)v.x, (float)v.y, (float)v.z);
}
