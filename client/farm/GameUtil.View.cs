using System.Numerics;

namespace BrixGame;

/// <content>Where the player looks.</content>
public static partial class GameUtil
{
    private const float MoveTime = 1;

    public static bool MoveBuildToSceneCenter(Building? building, float halfWidth, float top, float bottom) =>
        MoveBuildToSceneCenter(building, halfWidth, top, bottom, out _);

    /// <summary>Moves the view until a building lies within a band of the screen.</summary>
    /// <param name="halfWidth">Of the band around the screen's middle, in canvas units as the others, which count from the bottom.</param>
    /// <param name="point">The place in the world that the building takes on the screen, if the view moves.</param>
    /// <returns>Whether it lies there already.</returns>
    public static bool MoveBuildToSceneCenter(Building? building, float halfWidth, float top, float bottom, out Vector3 point)
    {
        point = Vector3.Zero;
        if (building is null || SceneStaticData.MainCamera is not { } camera || SceneStaticData.HeroTran is not { } view)
            return false;

        var scale = UiKitUtils.CanvasScalerValue;
        var onScreen = camera.WorldToScreen(building.Position) / scale;
        var middle = UiKitUtils.ScreenWidth * 0.5f;
        var target = new Vector2(Math.Clamp(onScreen.X, middle - halfWidth, middle + halfWidth), Math.Clamp(onScreen.Y, bottom, top));
        if (target.X == onScreen.X && target.Y == onScreen.Y)
            return true;

        point = Events.Scene.FromScreenPos2WorldPos.SafeInvoke(target * scale);
        view.SceneObject.GetOrAdd<TweenPosition>().worldSpace = true;
        // The farm is flat for whoever looks at it: the camera keeps its distance.
        var way = (building.Position - point) with { Z = 0 };
        TweenPosition.Begin(view.SceneObject, MoveTime, view.Position + way);
        return false;
    }
}
