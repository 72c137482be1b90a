using System.Numerics;
using BrixGame;
using Plotmere;

namespace Utils;

/// <summary>Positions of the tile map as vectors of the scene.</summary>
[ForScripts]
public static class V3Chg
{
    public static Vector3 FV3ToVector3(FV3 v) => new((float)v.x, (float)v.y, (float)v.z);
}
