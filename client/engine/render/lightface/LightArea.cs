using System.Numerics;
using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>Coloured light for those who stand in it: a ball, or an endlessly high box as large as its object's scale.</summary>
[ForScripts]
public sealed class LightArea : Component
{
    public Color mLightColor = Color.White;
    public bool mIsCube;
    public float mRadius = 10;

    public Vector3 Position => Transform.Position;

    public bool IsInArea(Vector3 position)
    {
        var (away, half) = (Vector3.Abs(Position - position), Transform.LocalScale / 2);
        return mIsCube ? away.X < half.X && away.Z < half.Z : away.Length() < mRadius;
    }

    /// <summary>Lights a thing that stands inside, unless another area does.</summary>
    public void IsInArea(LightAreaObject thing)
    {
        if (!thing.LightArea && IsInArea(thing.Transform.Position))
            thing.LightArea = this;
    }
}
