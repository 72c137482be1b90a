using BrixEngine;
using BrixEngine.Implement;
using Stage;

namespace BrixGame;

/// <summary>The view ripples and brightens as if one dived through a surface: once at the start, and again when asked. Needs the light face beside it.</summary>
public sealed class WaterTransitionEffect : Behaviour
{
    private static readonly int noiseFactorId = ShaderProperty.Number("_NoiseFactor");

    public string name1 = "Brix/WaterTransition";
    public float NoiseFactor;
    public float NoiseMax = 0.3f;

    /// <summary>What the light face's scale gains at the height of the transition.</summary>
    public float MaxAddScale = 2;

    /// <summary>In seconds: a third of it rises, the rest falls.</summary>
    public float FadeTime = 1;

    /// <summary>Set it to play the transition again.</summary>
    public bool FadeNow;

    /// <summary>Taken anew at each playing, since an act may have darkened the scene for a while.</summary>
    private readonly FoundValue<float> _OriginLightFaceScale = new(nameof(LightFaceEffect.lightFaceScale));
    private Shader? _CurShader;
    private Material? _CurMaterial;
    private Texture? _NoiseTex;
    private LightFaceEffect? _lfe;
    private float _time;
    private bool isInChain;

    /// <summary>Made on first use; none without the shader.</summary>
    public Material? CurMaterial
    {
        get
        {
            if (_CurMaterial is null && _CurShader is not null)
            {
                _CurMaterial = new Material(_CurShader);
                _CurMaterial.Set("_NoiseTex", _NoiseTex);
            }

            return _CurMaterial;
        }
    }

    public void OnRenderWaterTranstion(RenderTexture source, RenderTexture target)
    {
        if (CurMaterial is not { } material)
        {
            Rendering.Copy(source, target);
            return;
        }

        material.Set(noiseFactorId, NoiseFactor);
        var rippled = RenderTexture.Borrow((int)Screen.Size.X, (int)Screen.Size.Y);
        Rendering.Copy(source, rippled, material);
        Rendering.Copy(rippled, target);
        RenderTexture.Return(rippled);
    }

    protected override void OnStart()
    {
        _CurShader = Shader.Find(name1);
        _NoiseTex = BuiltIn.Load<Texture>("WaterTransition");
        _lfe = Get<LightFaceEffect>();
        if (_lfe)
            JoinChain();
    }

    protected override void OnUpdate()
    {
        if (!_lfe)
            return;

        if (FadeNow)
        {
            (_time, FadeNow) = (0, false);
            JoinChain();
        }

        _time += Time.Delta;
        if (_time >= FadeTime)
            Finish();
        else if (isInChain && _time > 0)
            Swell();
    }

    protected override void OnDisable()
    {
        // Or the scene would stay as bright and bent as it is at this moment.
        Finish();
        if (_CurMaterial is not null)
            DestroyNow(_CurMaterial);
        _CurMaterial = null;
    }

    private void JoinChain()
    {
        if (isInChain)
            return;

        isInChain = true;
        _OriginLightFaceScale.Keep(_lfe!, _lfe!.lightFaceScale);
        _lfe.AddImageEffect(OnRenderWaterTranstion);
    }

    private void Swell()
    {
        var peak = FadeTime / 3;
        var strength = _time < peak ? _time / peak : 1 - (_time - peak) / (FadeTime - peak);
        NoiseFactor = strength * NoiseMax;
        _lfe!.lightFaceScale = _OriginLightFaceScale.Value + strength * MaxAddScale;
    }

    private void Finish()
    {
        if (!isInChain)
            return;

        (isInChain, NoiseFactor) = (false, 0);
        _lfe!.lightFaceScale = _OriginLightFaceScale.Return();
        _lfe.RemoveImageEffect(OnRenderWaterTranstion);
    }
}
