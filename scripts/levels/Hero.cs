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

    private bool listens;

    /// <summary>None outside a level, and in one that has a hero of its own.</summary>
    public IBrixActorEntity? Actor { get; private set; }

    public bool IsThere => Actor?.SceneObject;

    private static IBrixGameScene Scene => BrixRoot.Scene;

    /// <summary>Makes her at the level's beginning: from now on camera and land follow her.</summary>
    public void Appear()
    {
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
        SceneObject.Find("TerrainX")?.Get<TerrainBehaviour>()?.AddShadowSurfaceSceneObject(Actor.SceneObject!);
        listens = true;
        ShowStick();
    }

    public void Vanish()
    {
        listens = false;
        InputManager.Inst.SetMainJoyStickVisible(false);
        Scene.SetHero(null);
        Scene.DelEntity(Actor);
        Actor = null;
    }

    public void WalkTo(TouchGesture tap)
    {
        if (listens)
            Actor!.MoveTo(tap.Position.X, tap.Position.Y);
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
        if (listens && axis.Length() > DeadZone)
            Actor!.MoveDir(MathF.Atan2(axis.X, axis.Y) * 180 / MathF.PI);
    }
}
