using Stage;

namespace BrixEngine;

/// <summary>An effect on the camera's finished picture. It is disposed when it leaves the camera.</summary>
public interface IBrixPostEffect : IDisposable
{
    /// <summary>An effect that is switched off leaves the camera at its next update.</summary>
    bool Enabled { get; set; }

    /// <summary>What the picture is drawn through; none until <see cref="Initialize"/> has made it.</summary>
    Material? EffectMaterial { get; }

    /// <summary>Makes the material; called whenever there is none.</summary>
    void Initialize(LightFaceEffect lfe);

    /// <summary>Right before the picture is drawn through the material.</summary>
    void UpdateMaterialParameter();

    void Update(LightFaceEffect lfe);
}
