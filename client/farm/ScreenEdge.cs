using System.Numerics;

namespace BrixGame;

/// <summary>What is dragged to the edge of the screen asks for more of the farm.</summary>
internal static class ScreenEdge
{
    /// <summary>Moves the view while a place of the farm lies near the edge: the nearer, the faster.</summary>
    /// <returns>Whether it does.</returns>
    public static bool Scroll(Vector3 place)
    {
        var point = (SceneStaticData.MainCamera?.WorldToScreen(place) ?? Vector3.Zero) / UiKitUtils.CanvasScalerValue;
        var toLeftOrRight = IntoMargin(point.X, UiKitUtils.ScreenWidth);
        // The scripts turn the vertical way around.
        var toTopOrBottom = -IntoMargin(point.Y, UiKitUtils.ScreenHeight);
        if (toLeftOrRight == 0 && toTopOrBottom == 0)
        {
            Events.Game.StopMoveUniformSpeed.SafeInvoke();
            return false;
        }

        Events.Game.MoveUniformSpeed.SafeInvoke(new Vector2(toLeftOrRight, toTopOrBottom));
        return true;
    }

    /// <summary>From -1 at the low edge of the screen over 0 inside to 1 at the high edge.</summary>
    private static float IntoMargin(float at, float size)
    {
        var margin = GameConst.BorderSize;
        if (at < margin)
            return (at - margin) / margin;
        return at > size - margin ? (at - (size - margin)) / margin : 0;
    }
}
