using BrixEngine;

namespace BrixGame;

/// <summary>How actors are set up whose templates are made from the person.</summary>
internal static class People
{
    /// <summary>The speed for which their running was drawn.</summary>
    private const float Pace = 4;

    /// <summary>An actor who finds his way and turns smoothly. The caller places and loads him.</summary>
    public static IBrixActorEntity Make(string template, float speed, EShadowType shadow)
    {
        var actor = BrixRoot.Scene.AddActor(template);
        (actor.StandAnimation, actor.MoveAnimation, actor.MoveBlendTime) = ("Stand", "Run", 0.15f);
        (actor.DefaultMoveSpeed, actor.MoveSpeed) = (Pace, speed);
        actor.ClientDetour = actor.RotateSmooth = true;
        actor.OnLoadResource += () => actor.ShadowType = shadow;
        return actor;
    }
}
