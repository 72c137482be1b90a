using System.Numerics;
using BrixGame;
using msg;

namespace Utils;

/// <summary>Grid positions of the protocol as vectors, and back.</summary>
[ForScripts]
public static class V2Chg
{
    public static Vector2 Dv2ToSceneV2(DVector2 v) => new(v.X, v.Y);

    public static DVector2 Dv2ToSceneV2(Vector2 v) => ToDVector2(v.X, v.Y);

    /// <summary>The fractions are dropped.</summary>
    public static DVector2 ToDVector2(float x, float y) => ToDVector2((int)x, (int)y);

    public static DVector2 ToDVector2(int x, int y) => new() { X = x, Y = y };
}
