using System.Numerics;
using BrixEngine;
using Stage;

namespace Tests.Playing;

/// <summary>Watches what acts, rigs and state machines do.</summary>
internal sealed class ShowCommands(PlaySession session)
{
    private readonly Dictionary<string, (Vector3 Place, Quaternion Turn)> views = [];

    private static IBrixCamera Camera => BrixRoot.BrixCamera;

    /// <summary>Keeps the camera's pose under a name ("keep"), or checks that it is as then ("same") or not ("other").</summary>
    [Command(2)]
    public void View(PlayLine line)
    {
        var (what, name) = (line.Words[0], line.Words[1]);
        if (what == "keep")
        {
            views[name] = (Camera.Position, Camera.Rotation);
            return;
        }

        var (place, turn) = views[name];
        var isSame = Vector3.Distance(place, Camera.Position) < 0.05f && Rotations.Angle(turn, Camera.Rotation) < 0.3f;
        if (isSame != (what == "same"))
            throw line.Fault($"the camera was at {place} and is at {Camera.Position}");
    }

    /// <summary>Checks that no wall stands between the camera and what it looks at.</summary>
    [Command(0)]
    public void Unwalled(PlayLine line)
    {
        if (Physics.CastLine(Camera.LookAtTarget!.Position + Camera.Offset, Camera.Position, out var hit, 1 << LayerDef.CameraObstacle))
            throw line.Fault($"{hit.SceneObject.Path} is in the way");
    }

    /// <summary>Waits until the object plays the clip.</summary>
    [Command(2, 3)]
    public void Clip(PlayLine line)
    {
        var player = ScenePlace.Find(line.Words[0])?.Get<ClipPlayer>() ?? throw line.Fault("nothing of that name plays clips");
        session.WaitFor(line, () => player.IsPlayingClip(line.Words[1]), static () => "the clip does not come", line.Value(2, 30));
    }

    /// <summary>Lets an actor without a body tell the events of an act, where there is no hero to play it.</summary>
    [Command(1)]
    public void Events(PlayLine line)
    {
        var actor = BrixRoot.SceneImp.AddActor();
        ((Entity)actor).SetSceneObject(new SceneObject("prompter"));
        actor.PlayAct(line.Words[0], mask: ~ActType.Event);
    }
}
