using System.Numerics;
using BrixEngine;
using Stage;
using Tessel;

namespace BrixGame;

/// <summary>The hens of a level's shows: one at whom the hero's acts aim, and one who lives by a state machine.</summary>
internal sealed class Troupe
{
    private const string Hen = "bird", FreeHen = "free-hen";
    private const string CutScene = "CutScene";
    private const string HeadPanel = "UI-HeadUIPanel";

    /// <summary>From the hero to where the hens are put.</summary>
    private static readonly Vector3 partnersPlace = new(-1.7f, 0, 2.6f), gratefulPlace = new(1.4f, 0, -1.2f), freePlace = new(-2.5f, 0, 1.2f);

    private IBrixActorEntity? partner;
    private IEntity? freeHen;
    private StateManager? mind;

    private static IBrixGameScene Scene => BrixRoot.Scene;

    public static void Listen()
    {
        EngineDelegate.OnActEvent += OnActEvent;
        TesselUtil.TesselPlayParticleAct += static (name, place, seconds) => Scene.AddEffect(name, place.Position, Quaternion.Identity, 1, seconds).Load();
    }

    /// <summary>Lets the hero play the act in place of any other.</summary>
    public void Perform(IBrixActorEntity actor, string file)
    {
        actor.StopAct();
        actor.StopMove();
        actor.InterruptRotation(Rotations.Look(-BrixRoot.BrixCamera.Camera.Transform.Forward.Flat()));
        partner ??= MakePartner();
        (partner.Position, partner.Orientation) = (Beside(actor, partnersPlace), -partnersPlace);
        var act = actor.PlayAct(file);
        act.AddTarget(partner);
        act.TargetPos = Beside(actor, gratefulPlace);
    }

    /// <summary>Sets a hen down beside the hero who lives by that machine, or gives her another one.</summary>
    public void Release(IBrixActorEntity actor, string file)
    {
        if (mind is not null)
        {
            mind.PlayerState(file);
            return;
        }

        Scene.DelEntity(freeHen);
        var hen = freeHen = Scene.AddEntity(FreeHen);
        (hen.Position, hen.Orientation) = (Beside(actor, freePlace), Vector3.UnitX);
        hen.OnLoadResource += () =>
        {
            var body = hen.SceneObject!;
            mind = new StateManager(new Node { SceneObject = body, Transform = body.Transform, Animation = body.Get<ClipPlayer>() });
            mind.PlayerState(file);
        };
        hen.Load();
    }

    public void Update() => mind?.Update(Time.Delta);

    public void Dismiss()
    {
        mind?.OnDestory();
        Scene.DelEntity(partner);
        Scene.DelEntity(freeHen);
        (partner, freeHen, mind) = (null, null, null);
    }

    private static IBrixActorEntity MakePartner()
    {
        var hen = Scene.AddActor(Hen);
        (hen.StandAnimation, hen.CollisionRadius) = ("stand", 0);
        hen.Load();
        return hen;
    }

    private static Vector3 Beside(IEntity entity, Vector3 offset)
    {
        var place = entity.Position + offset;
        Scene.CheckPositonByRayCast(ref place);
        return place;
    }

    /// <summary>Nothing floats over a cut scene. Its act tells of its beginning with its number, and of its end with 0.</summary>
    private static void OnActEvent(IEntity actor, string name, string parameter)
    {
        if (name != CutScene || !int.TryParse(parameter, out var scenario) || FrameMgr.Instance.GetFrame(HeadPanel)?.LogicHandler is not HeadUIContainerPanel heads)
            return;

        if (scenario != 0)
            heads.OnStartPlayScenario(scenario);
        else
            heads.OnStartPlayEndScenario(scenario);
    }
}
