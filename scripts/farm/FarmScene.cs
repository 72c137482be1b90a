using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>The farm as a place: its land, and the camera that looks at it.</summary>
public sealed class FarmScene
{
    public const string Name = "Farm";

    /// <summary>What stays open away from the farm: screens that are empty without it, and those that belong to no place.</summary>
    private static readonly List<string> lastingScreens = ["UI-HeadUIPanel", "UI-ZhongZhi", "UI-Reconnect", "UI-Alert", "DebugScreen", TipsUI.Template, Visits.Clouds];

    private Action? entered;
    private bool isAway;
    private Vector3 firstView;

    /// <summary>Goes to the farm. One that is there already is only told again.</summary>
    public void Enter(Action onEntered)
    {
        if (SceneStaticData.MainCamera)
        {
            onEntered();
            return;
        }

        // Who asks while it is on its way is told in place of the one before him.
        var isComing = entered is not null;
        entered = onEntered;
        if (isComing)
            return;

        Scenes.Loaded += Stand;
        BrixRoot.Scene.LoadScene(Name, withDetour: false, clearRes: isAway);
    }

    /// <summary>Turns the view to the house and its fields, as on the first day.</summary>
    public void FaceHouse() => SceneStaticData.HeroTran?.Position = firstView;

    /// <summary>Takes down all that stands on the farm, and closes its screens: another scene is about to be loaded.</summary>
    public void Leave()
    {
        isAway = true;
        Events.Game.ClearOperationUI.SafeInvoke();
        FrameMgr.Instance.HideAllFramesEx(lastingScreens, destroy: false);
        Building.ClearAllBuilding();
        (SceneStaticData.MainCamera, SceneStaticData.HeroTran) = (null, null);
    }

    // The engine has listened for longer: it has taken over the scene's camera by now.
    private void Stand(Scene scene, SceneLoadMode mode)
    {
        if (mode != SceneLoadMode.Single || scene.Name != Name)
            return;

        Scenes.Loaded -= Stand;
        var camera = BrixRoot.BrixCamera.Camera;
        SceneStaticData.MainCamera = camera;
        SceneStaticData.HeroTran = camera.Transform;
        firstView = camera.Transform.Position;
        DisplayObjCacheMgr.Instance.Init();
        var tell = entered;
        (entered, isAway) = (null, false);
        tell?.Invoke();
    }
}
