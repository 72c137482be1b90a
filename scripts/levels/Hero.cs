using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>The player's figure in a level: she walks to where he taps, and where he pushes the stick.</summary>
internal sealed class Hero
{
    private const string Template = "person";
    private const string StickName = "Main";
    private const float Speed = 4.5f;

    /// <summary>A stick that is pushed less than this means no direction yet.</summary>
    private const float DeadZone = 0.2f;

    /// <summary>The steps in which room is looked for between a hedge and her.</summary>
    private const float Stride = 0.25f;

    private readonly List<Vector3> nowhere = [];
    private bool listens, isOnTiles;

    /// <summary>Where the stick has found her last.</summary>
    private Vector3 steeredAt;

    /// <summary>None outside a level, and in one that has a hero of its own.</summary>
    public IBrixActorEntity? Actor { get; private set; }

    public bool IsThere => Actor?.SceneObject;

    private static IBrixGameScene Scene => BrixRoot.Scene;

    private static TerrainBehaviour? Land => SceneObject.Find("TerrainX")?.Get<TerrainBehaviour>();

    /// <summary>Makes her at the level's beginning: from now on camera and land follow her.</summary>
    public void Appear(Level level)
    {
        isOnTiles = !level.HasNavmesh;
        var actor = Actor = People.Make(Template, Speed, Moods.Shadow);
        actor.AffectGrass = true;
        actor.Position = Scene.GetBornPoint(0);
        actor.Orientation = -BrixRoot.BrixCamera.Camera.Transform.Forward.Flat();
        Scene.SetHero(actor);
        actor.Load();
    }

    /// <summary>The level is ready: she stands on its ground, which may have come only now, and listens.</summary>
    public void Begin()
    {
        if (Actor is null)
            return;

        Actor.Position = Scene.GetBornPoint(0);
        Land?.AddShadowSurfaceSceneObject(Actor.SceneObject!);
        listens = true;
        ShowStick();
    }

    public void Vanish()
    {
        listens = false;
        InputManager.Inst.SetMainJoyStickVisible(false);
        // The land lasts until the next scene has come, and would go on shading her figure in the pool.
        if (Actor?.SceneObject is { } figure)
            Land?.RemoveShadowSurfaceSceneObject(figure);
        Scene.SetHero(null);
        Scene.DelEntity(Actor);
        Actor = null;
    }

    public void WalkTo(TouchGesture tap)
    {
        if (!listens)
            return;

        // A navigation mesh finds the nearest place by itself.
        var goal = Vector3.Zero;
        if (!isOnTiles)
            Actor!.MoveTo(tap.Position.X, tap.Position.Y);
        else if (Scene.GetIntersectTerrainPos(new Vector3(tap.Position, 0), ref goal))
            WalkUpTo(goal);
    }

    /// <summary>To the place; where a hedge grows there, to the side of it that faces her.</summary>
    private void WalkUpTo(Vector3 goal)
    {
        var back = Actor!.Position - goal;
        for (var gone = 0f; gone < back.Length(); gone += Stride)
        {
            var place = goal + back.Unit() * gone;
            if (!People.HasRoom(Actor, place))
                continue;

            Actor.MoveTo(place);
            return;
        }
    }

    private void ShowStick()
    {
        if (InputManager.Inst.CreateJoystick(StickName) is { } stick)
        {
            // One that came to the finger would take the taps on half of the screen.
            stick.JoystickType = StickType.Static;
            stick.OnJoystickMove = Steer;
            stick.OnJoystickMoveEnd = () => Actor?.StopMove();
            stick.RootSceneObject.FindDeep("thumb")?.SetActive(true);
        }

        InputManager.Inst.SetMainJoyStickVisible(true);
    }

    private void Steer(Vector2 axis)
    {
        if (!listens || axis.Length() <= DeadZone)
            return;

        // A stick that is held keeps to the side on which she passed the last wall. Where she is stuck, a walk to nowhere lets her look at both again.
        if (Actor!.Position == steeredAt)
            Actor.MoveTo(nowhere);
        steeredAt = Actor.Position;
        Actor.MoveDir(float.RadiansToDegrees(MathF.Atan2(axis.X, axis.Y)));
    }
}
