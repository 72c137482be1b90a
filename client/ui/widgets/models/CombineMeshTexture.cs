using Stage;

namespace BrixGame;

/// <summary>Gives the skinned mesh of its object a texture that is loaded by name, and its place in the order of drawing.</summary>
public class CombineMeshTexture : Behaviour
{
    /// <summary>A texture or a sprite.</summary>
    public string MainTextureName = "";

    /// <summary>The placeholder while the named one is on its way.</summary>
    public Texture? MainTexture;

    public int sortingLayerID;

    [ForScripts] public int sortingOrder;

    private readonly AssetSlot<StageObject> slot;
    private ShaderValues? m_MaterialPropertyBlock;
    private SkinnedMeshRenderer? m_CachedSkinnedRenderer;

    public CombineMeshTexture() => slot = new AssetSlot<StageObject>(Show) { IsWanted = () => !HasRealTexture };

    public ShaderValues materialPropertyBlock => m_MaterialPropertyBlock ??= new ShaderValues();

    public SkinnedMeshRenderer? cachedSkinnedRenderer => m_CachedSkinnedRenderer ??= Get<SkinnedMeshRenderer>();

    private static Texture emptyTexture2d => LazyLoaders.emptyTexture;

    private bool HasRealTexture => MainTexture && MainTexture != emptyTexture2d;

    public void CheckResource() => LoadSprite();

    /// <summary>Asks for the texture, unless it is there or on its way.</summary>
    public void LoadSprite() => slot.Rename(MainTextureName, loads: true);

    public void OnGetSprite(string name, StageObject? asset) => slot.Arrive(name, asset);

    /// <summary>Gives the texture back, also one that is still to come.</summary>
    public void ReleaseSprite() => slot.Rename("", loads: false);

    protected override void OnEnable()
    {
        CheckResource();
        Scenes.Loaded += OnSceneLoaded;
        cachedSkinnedRenderer?.BeforeDraw += Apply;
    }

    protected override void OnDisable()
    {
        Scenes.Loaded -= OnSceneLoaded;
        cachedSkinnedRenderer?.BeforeDraw -= Apply;
        ReleaseSprite();
    }

    /// <summary>An object that was never active is not told of its end, but may have loaded all the same.</summary>
    protected override void Free() => slot.Close();

    private void Show(StageObject? asset) => MainTexture = asset as Texture ?? (asset as Sprite)?.Texture ?? emptyTexture2d;

    private void OnSceneLoaded(Scene scene, SceneLoadMode mode) => slot.Reload();

    private void Apply(Renderer renderer)
    {
        (renderer.SortingLayer, renderer.SortingOrder) = (sortingLayerID, sortingOrder);
        if (MainTexture)
            materialPropertyBlock.Set(ShaderProperty.MainTex, MainTexture);
        renderer.Values = materialPropertyBlock;
    }
}
