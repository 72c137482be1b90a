using System.Numerics;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>The pointer as the host of the game sees it.</summary>
public sealed class InputMgr : Singleton<InputMgr>
{
    /// <summary>How far in front of the camera the pointer is taken to be.</summary>
    private const float PointerDepth = 10;

    private bool isInitialized;

    /// <summary>In pixels from the lower left.</summary>
    public Vector3 MousePosition =>
        new(AndroidTouchAgent.GetAndroidRawMousePos(1), Screen.Size.Y - AndroidTouchAgent.GetAndroidRawMousePos(2), PointerDepth);

    /// <summary>Where the second hand of a two-handed control is. No finger is ever given that role.</summary>
    public Vector3 RightInputPosition => Vector3.Zero;

    /// <summary>Makes the area that takes gestures beside the map.</summary>
    public void Init()
    {
        if (isInitialized)
            return;

        isInitialized = true;
        var area = new SceneObject("GestureCollider").Add<BoxCollider>();
        (area.Size, area.Center) = (new Vector3(4, 9, 0), new Vector3(14, 4.5f, 0));
    }
}
