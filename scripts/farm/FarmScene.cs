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
        Scenes.Loaded += Stand;
        BrixRootCore.ResMgr.GetScene(Name);
    }

    // The engine has listened for longer: it has taken over the scene's camera by now.
    private void Stand(Scene scene, SceneLoadMode mode)
    {
        if (mode != SceneLoadMode.Single)
            return;

        Scenes.Loaded -= Stand;
        var camera = BrixRoot.BrixCamera.Camera;
        SceneStaticData.MainCamera = camera;
        SceneStaticData.HeroTran = camera.Transform;
        DisplayObjCacheMgr.Instance.Init();
        entered?.Invoke();
    }
}
