/*
 * Copies its fog fields into global shader values once at the start, and again at each call of
 * ExecuteInfo.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Gives the shaders a fixed fog. A light face writes its own over it, unless it holds a scenario's fog.</summary>
[ForScripts]
public sealed class FogSetting : Behaviour
{
    /// <summary>
    /// The numbers are looked up once for the class, so ExecuteInfo sets its values without going
    /// by name.
    /// </summary>
    private static readonly int FogColorKey = ShaderProperty.Number("_FogColor");
    private static readonly int FogIntensityKey = ShaderProperty.Number("_FogIntensity");
    private static readonly int FogStartKey = ShaderProperty.Number("_FogStart");
    private static readonly int FogEndKey = ShaderProperty.Number("_FogEnd");
    private static readonly int FogHeightKey = ShaderProperty.Number("_FogHeight");

    public Color mPropFogColor = Color.White;
    public float mPropFogIntensity = 1;
    public float mPropFogStart;
    public float mPropFogEnd = 100;
    public float mPropFogHeight = 50;

    /// <summary>
    /// OnStart calls this once; whoever changes the fields later must call it again, or the shaders
    /// keep the values set before.
    /// </summary>
    public void ExecuteInfo()
    {
        Shader.Globals.Set(FogColorKey, (Vector4)mPropFogColor);
        Shader.Globals.Set(FogIntensityKey, mPropFogIntensity);
        Shader.Globals.Set(FogStartKey, mPropFogStart);
        Shader.Globals.Set(FogEndKey, mPropFogEnd);
        Shader.Globals.Set(FogHeightKey, mPropFogHeight);
    }

    protected override void OnStart() => ExecuteInfo();
}
