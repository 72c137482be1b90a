using Stage;

namespace BrixEngine;

// What each quality can afford.
public sealed partial class LightFaceEffect
{
    /// <summary>The shares of the light camera's reach that are left at the lower qualities.</summary>
    private const float MidReach = 0.75f, LowReach = 0.4f;

    private const int SimpleShaderLevel = 20;

    private readonly List<LODBehaviour> mLodBehs = [];
    private Action<TerrainXQualityLevel>? mQualityChange;

    /// <summary>Is told every quality that is set. Setting it adds to those who are told.</summary>
    [NoTemplate]
    public Action<TerrainXQualityLevel>? QualityChange { get => mQualityChange; set => mQualityChange += value; }

    [NoTemplate]
    public bool LightEffectEnable
    {
        get => lightEffectEnable;
        set
        {
            lightEffectEnable = value;
            _RefreshLightFaceEnable();
        }
    }

    /// <summary>Whether a glow is wanted; only high quality has one.</summary>
    [NoTemplate]
    public bool GlowEnable
    {
        get => glow;
        set
        {
            glow = value;
            BloomInst.Enabled = value && IsHigh && mProj != ELodProj.ALDER;
        }
    }

    private bool IsHigh => mRenderQuality == TerrainXQualityLevel.High;

    private bool IsMid => mRenderQuality == TerrainXQualityLevel.Mid;

    /// <summary>Adds one of those who are told the quality of detail. The things of a linked part go with it.</summary>
    public void SetLodBeh(LODBehaviour lodBeh)
    {
        mLodBehs.RemoveAll(static known => known.IsDestroyed);
        mLodBehs.Add(lodBeh);
    }

    public void SetLoadBias(float bias) => Rendering.LodBias = bias;

    public void QualityInit()
    {
        SetQualityLevel(mRenderQuality, mProj);
        SetLODQuality(mLODQuality, mProj);
    }

    /// <param name="proj">Has no say: the scene's own <see cref="mProj"/> counts.</param>
    public void SetQualityLevel(TerrainXQualityLevel level, ELodProj proj)
    {
        mRenderQuality = level;
        if (level != TerrainXQualityLevel.None)
        {
            var (reach, bias) = IsHigh ? (1, LoadBias.X) : IsMid ? (MidReach, LoadBias.Y) : (LowReach, LoadBias.Z);
            ConstInst.OrthographicSize = (int)(orthographicSize * reach);
            SetLoadBias(bias);
        }

        mQualityChange?.Invoke(mRenderQuality);
        ShaderInit();
        BloomInst.Enabled = glow && IsHigh;
        _RefreshLightFaceEnable();
        ConstInst.TerrainXQulity = mRenderQuality;
    }

    /// <inheritdoc cref="SetQualityLevel"/>
    public void SetLODQuality(TerrainXQualityLevel level, ELodProj proj)
    {
        mLODQuality = level;
        if (mTerrBeh)
            mTerrBeh!.SetQualityLevel(mLODQuality, mProj);

        foreach (var things in mLodBehs.Where(static things => things))
            things.QualityLevel = mLODQuality;
    }

    /// <summary>Low quality does without the light face, until the night needs it.</summary>
    public void _RefreshLightFaceEnable() =>
        ConstInst.LightEffectEnable = lightEffectEnable && (IsHigh || IsMid || curLight < Dusk || mProj == ELodProj.ALDER);

    /// <summary>Switches the shaders to their forms for the quality.</summary>
    internal void ShaderInit()
    {
        if (!IsHigh || Device.Graphics.ShaderLevel > SimpleShaderLevel)
        {
            Shader.SetKeyword("SM_3_ON", IsHigh);
            Shader.SetKeyword("SM_3_OFF", !IsHigh);
        }

        Shader.SetKeyword("NORMAL_ON", IsHigh);
        Shader.SetKeyword("NORMAL_OFF", !IsHigh);
        Shader.SetKeyword("QUALITY_HIGH", IsHigh);
        Shader.SetKeyword("QUALITY_MID", IsMid);
        Shader.SetKeyword("QUALITY_LOW", !IsHigh && !IsMid);
    }
}
