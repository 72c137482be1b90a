using System.Numerics;

namespace BrixEngine;

/// <summary>What somebody adds to a scene's light, fog and glow. It stays his: the light face reads it anew in every frame.</summary>
public sealed class DeltaData
{
    private const float SameColor = 1e-10f;

    public float deltaLightFaceScale, deltaNightLightScale, deltaRoleLightAdjust, deltaShadowLightAdjust;
    public float lastDeltaLightFaceScale, lastDeltaNightLightScale, lastDeltaRoleLightAdjust, lastDeltaShadowLightAdjust;

    public Vector3 deltaFogColor;
    public float deltaFogIntensity, deltaFogStart, deltaFogEnd, deltaFogHeight;
    public Vector3 lastDeltaFogColor;
    public float lastDeltaFogIntensity, lastDeltaFogStart, lastDeltaFogEnd, lastDeltaFogHeight;

    public float deltaIntensity, deltaThreshhold;
    public float lastDeltaIntensity, lastDeltaThreshhold;

    /// <summary>Whether the light has changed since this last said so.</summary>
    public bool IsUpdateLight()
    {
        var now = (deltaLightFaceScale, deltaNightLightScale, deltaRoleLightAdjust, deltaShadowLightAdjust);
        if (now == (lastDeltaLightFaceScale, lastDeltaNightLightScale, lastDeltaRoleLightAdjust, lastDeltaShadowLightAdjust))
            return false;

        (lastDeltaLightFaceScale, lastDeltaNightLightScale, lastDeltaRoleLightAdjust, lastDeltaShadowLightAdjust) = now;
        return true;
    }

    /// <summary>Whether the fog has changed since this last said so.</summary>
    public bool IsUpdateFog()
    {
        var now = (deltaFogIntensity, deltaFogStart, deltaFogEnd, deltaFogHeight);
        if (now == (lastDeltaFogIntensity, lastDeltaFogStart, lastDeltaFogEnd, lastDeltaFogHeight)
            && Vector3.DistanceSquared(deltaFogColor, lastDeltaFogColor) < SameColor)
            return false;

        (lastDeltaFogIntensity, lastDeltaFogStart, lastDeltaFogEnd, lastDeltaFogHeight) = now;
        lastDeltaFogColor = deltaFogColor;
        return true;
    }

    /// <summary>Whether the glow has changed since this last said so.</summary>
    public bool IsUpdateGlow()
    {
        if ((deltaIntensity, deltaThreshhold) == (lastDeltaIntensity, lastDeltaThreshhold))
            return false;

        (lastDeltaIntensity, lastDeltaThreshhold) = (deltaIntensity, deltaThreshhold);
        return true;
    }
}
