using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using BrixGame;
using Stage;
using Tests.UI;
using static Tests.Gallery.GalleryContent;

namespace Tests.Gallery;

/// <summary>What screens need of the game, over a corner of a farm.</summary>
internal static class ScreenStage
{
    /// <param name="bundles">What the page needs beside the controls, the common pictures and the farm's figures.</param>
    public static SlowResources Open(string page, params string[] bundles)
    {
        GalleryContent.Open(page, ["builtin/shader", "ui", "ui_atlas_common01", "models", "items", .. bundles]);
        var resources = SlowResources.Install();
        resources.Source = static name => Assets.OpenBundles.Any(bundle => bundle.Contains(name)) ? Load<StageObject>(name) : null;
        (BrixRoot.SceneImp, BrixRoot.BrixQualityMgr) = (new BrixGameScene(), new BrixQualityMgr());
        EngineDelegateCore.MaxSoundVolume = 0;

        var root = new SceneObject("UI Root");
        var camera = new SceneObject("UI Camera", root).Add<Camera>();
        (camera.IsOrthographic, camera.OrthographicSize, camera.Clear, camera.CullingMask, camera.Order) = (true, Screen.Size.Y / 2, CameraClear.Depth, 1 << LayerDef.UI, 50);
        camera.Transform.Position = new Vector3(0, 0, -500);
        FrameMgr.Instance = new FrameMgr();
        FrameMgr.Instance.ResetUIRootForScreen(root);
        FrameMgr.Instance.Start();
        new SceneObject("Modules").Add<Modules>().Resources = resources;

        // The scene has brought a camera of its own, for want of any.
        Camera.Main?.Enabled = false;
        FarmPicture.Film(new RenderTexture(16, 16, 24, "none"), Load<Model>);
        var farm = SceneObject.Find("Farm Camera")!.Get<Camera>()!;
        (farm.Target, farm.FieldOfView, farm.SceneObject.Tag, SceneStaticData.MainCamera) = (null, 50, "MainCamera", farm);
        return resources;
    }

    private sealed class Modules : ScreenModules
    {
        protected internal override void OnUpdate()
        {
            base.OnUpdate();
            BrixRoot.SceneImp.Update();
        }
    }
}
