/*
 * Keeps one AtlasItem per alpha texture, and with it the materials that draw images through that
 * texture. SetAtlasMaterial looks up the alpha texture's name, finds or creates the item and hands
 * it the image. Creating an item starts the load; images queue until LoadEnd brings the texture,
 * and later ones are served at once. Callers go through GetInstance, which also ties the shared
 * instance to the present scene, so that leaving that scene clears the items.
 */
using BrixEngine;
using BrixGame;
using Stage;
using static BrixGame.UIAtlasInfo;

/// <summary>Gives images whose atlas keeps its transparency apart the material that reads it from there. All of it ends with the scene.</summary>
public class UIAtlasManager
{
    /// <summary>
    /// Steps from a channel to its grey variant: Channel_G is 1, and 1 + 3 gives Channel_G_Gray.
    /// This holds only while the enum lists the grey variants in the same order as the plain ones.
    /// </summary>
    private const int GrayOffset = AlphaChannel.Channel_R_Gray - AlphaChannel.Channel_R;

    private static UIAtlasManager? _instance;

    private readonly Dictionary<string, AtlasItem> atlasDic = [];
    private IBrixGameScene? scene;

    public static UIAtlasManager GetInstance()
    {
        if (_instance is null)
        {
            _instance = new UIAtlasManager();
            OnInit();
        }

        _instance.Follow(BrixRoot.Scene);
        return _instance;
    }

    /// <summary>Gives the image its material, now or when the alpha texture has come. False for a texture of no such atlas.</summary>
    public bool SetAtlasMaterial(Image image, string? textureName, bool isGray)
    {
        if (AtlasOf(textureName) is not { } atlas)
            return false;
        // A texture without a channel entry gets the enum's default, Channel_R.
        atlas.AddWaiteList(new ImageItem(image, textureChannelMap.GetValueOrDefault(textureName!) + (isGray ? GrayOffset : 0)));
        return true;
    }

    /// <summary>
    /// The result is dropped on purpose: looking up the atlas creates it if needed, and its
    /// constructor sends the request.
    /// </summary>
    public void PreLoadAlphaTexture(string? textureName) => AtlasOf(textureName);

    /// <summary>The game's scene is left.</summary>
    public void OnEnterScene()
    {
        foreach (var atlas in atlasDic.Values)
            atlas.ClearMaterialRef();
        // Cleared items refuse late textures, so they must go; the next request builds a new item
        // and loads again.
        atlasDic.Clear();
    }

    /// <summary>Loading screens ask before the game has a scene.</summary>
    private void Follow(IBrixGameScene? present)
    {
        // Without this check, each GetInstance call would add the handler to the same scene again.
        if (scene == present)
            return;
        scene = present;
        present?.OnLeaveScene += OnEnterScene;
    }

    private AtlasItem? AtlasOf(string? textureName)
    {
        if (string.IsNullOrEmpty(textureName) || !textureMap.TryGetValue(textureName, out var alphaName))
            return null;
        // The key is the alpha texture's name, so textures that share one also share its item,
        // request and materials.
        if (!atlasDic.TryGetValue(alphaName, out var atlas))
            atlasDic[alphaName] = atlas = new AtlasItem(alphaName);
        return atlas;
    }

    public sealed record ImageItem(Image image, AlphaChannel channel);

    /// <summary>One alpha texture, with a material for each of its channels.</summary>
    public sealed class AtlasItem
    {
        // By channel. Only the red one has a grey shader.
        private static readonly string[] shaders = ["UI/Default-R", "UI/Default-G", "UI/Default-B", "UI/Default-R (Gray)", "UI/Default-G", "UI/Default-B"];

        private readonly Material?[] materials = new Material?[shaders.Length];
        private readonly List<ImageItem> waitToSetList = [];
        private readonly List<Image> served = [];
        private readonly string alphaName;
        private bool isCleared;

        public AtlasItem(string alphaName)
        {
            this.alphaName = alphaName;
            BrixGUITools.GetAssetAction?.Invoke(alphaName, LoadEnd, LoadPriority.HighPrior);
        }

        public Texture? Alphatexture { get; private set; }

        public Material AlphaMaterialR => MaterialOf(AlphaChannel.Channel_R);

        public Material AlphaMaterialG => MaterialOf(AlphaChannel.Channel_G);

        public Material AlphaMaterialB => MaterialOf(AlphaChannel.Channel_B);

        public Material AlphaMaterialRGray => MaterialOf(AlphaChannel.Channel_R_Gray);

        public Material AlphaMaterialGGray => MaterialOf(AlphaChannel.Channel_G_Gray);

        public Material AlphaMaterialBGray => MaterialOf(AlphaChannel.Channel_B_Gray);

        public void AddWaiteList(ImageItem item)
        {
            if (Alphatexture is null)
                waitToSetList.Add(item);
            else
                SetMaterial(item.image, item.channel);
        }

        public void SetMaterial(Image image, AlphaChannel channel)
        {
            // An image may have been destroyed while it waited for the texture.
            if (!image || !Enum.IsDefined(channel))
                return;
            image.Material = MaterialOf(channel);
            if (!served.Contains(image))
                served.Add(image);
        }

        public void LoadEnd(string name, StageObject? asset)
        {
            // An answer that comes after clearing, or that is no texture, is handed straight back,
            // and no image is touched.
            if (isCleared || asset is not Texture texture)
            {
                BrixGUITools.ReleaseAssetAction?.Invoke(name, asset);
                return;
            }

            Alphatexture = texture;
            foreach (var (image, channel) in waitToSetList)
                SetMaterial(image, channel);
            waitToSetList.Clear();
        }

        /// <summary>Destroys the materials and gives the texture back. Images that outlive the scene are drawn plainly again.</summary>
        public void ClearMaterialRef()
        {
            // Only images that still carry one of these materials are reset; one that was given
            // another material since keeps it. This comes before the materials are destroyed, so
            // that no image is left with a dead one.
            foreach (var image in served.Where(image => image && materials.Contains(image.Material)))
                image.Material = null;
            foreach (var material in materials)
                StageObject.DestroyNow(material);
            if (Alphatexture is not null)
                BrixGUITools.ReleaseAssetAction?.Invoke(alphaName, Alphatexture);
            (Alphatexture, isCleared) = (null, true);
        }

        private Material MaterialOf(AlphaChannel channel)
        {
            // Made at first use and then reused. The texture is set on each call, because a
            // material taken before LoadEnd was given none.
            var material = materials[(int)channel] ??= new Material(Looks.FindShader(shaders[(int)channel]) ?? Shader.Find("UI/Default")!);
            material.Set("_AlphaTex", Alphatexture);
            return material;
        }
    }
}
