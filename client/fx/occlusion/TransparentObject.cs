using Stage;

namespace BrixGame;

/// <summary>Lets one see through its object on request, if it stands low in the picture: in front of the hero.</summary>
[ForScripts]
public sealed class TransparentObject : Behaviour
{
    public const string ShaderName = "Brix/Transparent Object";

    /// <summary>The share of the picture's height, from below.</summary>
    private const float LowerPart = 0.35f;

    private Material[] transparentMatArray = [], oldMatArray = [];
    private Renderer? mMeshRenderer;

    public void Transparent()
    {
        if (mMeshRenderer && Camera.Main?.WorldToViewport(Transform.Position).Y < LowerPart)
            mMeshRenderer!.SharedMaterials = transparentMatArray;
    }

    public void Solid() => mMeshRenderer?.SharedMaterials = oldMatArray;

    protected override void OnStart()
    {
        if (Shader.Find(ShaderName) is not { } shader || Get<Renderer>() is not { } renderer)
            return;

        (mMeshRenderer, oldMatArray) = (renderer, renderer.SharedMaterials);
        transparentMatArray = Array.ConvertAll(oldMatArray, solid => new Material(shader) { MainTexture = solid?.MainTexture });
    }

    protected override void OnDestroy()
    {
        Solid();
        foreach (var material in transparentMatArray)
            Destroy(material);
    }
}
