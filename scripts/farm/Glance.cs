using System.Numerics;

namespace BrixGame;

/// <summary>Brings a building into view while its screen is open, and the player back to where he was.</summary>
public static class Glance
{
    private const float ReturnTime = 0.4f;

    private static Vector3? home;

    /// <summary>Moves the view until the building is in a band of the screen, in canvas units from the bottom.</summary>
    public static void At(Building building, float halfWidth, float top, float bottom)
    {
        if (SceneStaticData.HeroTran is not { } view)
            return;

        // The way back from the last glance ends here, or it would carry off a building that is in view already.
        if (IsUndisturbed())
            TweenPosition.Begin(view.SceneObject, ReturnTime, view.Position);
        else
            home = view.Position;
        GameUtil.MoveBuildToSceneCenter(building, halfWidth, top, bottom);
    }

    /// <summary>The screen has closed. Whoever has moved the view himself meanwhile stays where he is.</summary>
    public static void Back()
    {
        if (home is { } place && IsUndisturbed())
            TweenPosition.Begin(SceneStaticData.HeroTran!.SceneObject, ReturnTime, place);
    }

    private static bool IsUndisturbed() =>
        home is not null && SceneStaticData.HeroTran is { } view && view.SceneObject.Get<TweenPosition>() is { } flight && (flight.Enabled || view.Position == flight.to);
}
