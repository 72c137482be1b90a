using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>The farm as a place: its land, and the camera that looks at it.</summary>
internal sealed class FarmScene
{
    private const string Name = "Farm";

    private Action? entered;

    /// <summary>Goes to the farm. One that is there already is only told again.</summary>
    public void Enter(Action onEntered)
    {
        if (SceneStaticData.MainCamera)
        {
            onEntered();
            return;
        }

        entered = onEntered;
        BrixRoot.BrixCamera.OnMainCameraReseted += Stand;
        BrixRootCore.ResMgr.GetScene(Name);
    }

    private void Stand(Camera camera)
    {
        BrixRoot.BrixCamera.OnMainCameraReseted -= Stand;
        SceneStaticData.MainCamera = camera;
        SceneStaticData.HeroTran = camera.Transform;
        DisplayObjCacheMgr.Instance.Init();
        entered?.Invoke();
    }
}
