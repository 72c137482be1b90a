using System.Numerics;
using BrixEngine;

namespace BrixGame;

/// <summary>How actors are set up whose templates are made from the person.</summary>
internal static class People
{
    /// <summary>The speed for which their running was drawn.</summary>
    private const float Pace = 4;

    private const int DryGround = (int)(SamplePolyFlags.SAMPLE_POLYFLAGS_WALK | SamplePolyFlags.SAMPLE_POLYFLAGS_DOOR);

    /// <summary>From a place on the ground: far enough to find a wall that the grid's tolerance hides, too near to pass through one.</summary>
    private static readonly Vector3[] elbowRoom = [new(0.2f, 0, 0.2f), new(0.2f, 0, -0.2f), new(-0.2f, 0, 0.2f), new(-0.2f, 0, -0.2f)];

    /// <summary>An actor who finds his way and turns smoothly. The caller places and loads him.</summary>
    public static IBrixActorEntity Make(string template, float speed, EShadowType shadow)
    {
        var actor = BrixRoot.Scene.AddActor(template);
        (actor.StandAnimation, actor.MoveAnimation, actor.MoveBlendTime) = ("Stand", "Run", 0.15f);
        (actor.DefaultMoveSpeed, actor.MoveSpeed) = (Pace, speed);
        actor.ClientDetour = actor.RotateSmooth = true;
        actor.SetMoveFlags(DryGround);
        actor.OnLoadResource += () => actor.ShadowType = shadow;
        return actor;
    }

    /// <summary>Whether he can stand there. Asking a grid for the way to any other place is an error.</summary>
    public static bool HasRoom(IBrixActorEntity actor, Vector3 place) => Array.TrueForAll(elbowRoom, aside => BrixRoot.Scene.IsPositionWalkable(actor, place + aside));
}
