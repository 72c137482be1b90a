using System.Numerics;
using BrixEngine;
using Stage;

namespace Tests.Playing;

/// <summary>Goes into the walk-about levels and home again, as the developer's console does, and watches the hero there.</summary>
internal sealed class LevelCommands(PlaySession session)
{
    private const string Home = "Farm";

    /// <summary>Seconds until the clouds have parted.</summary>
    private const float Clouds = 2.5f;

    [Command(1, 2)]
    public void Level(PlayLine line)
    {
        var (name, before) = (line.Words[0], Scenes.Active);
        BrixGame.Functions.Scene.SwichtScene.SafeInvoke(name);
        if (line.Words is [_, "unawaited"])
            return;

        var screen = name == Home ? "UI-Main" : "UI-Level";
        session.WaitFor(line, () => Scenes.Active != before && Scenes.Active.Name == name && ScenePlace.Find(screen) is not null, static () => $"he is in {Scenes.Active.Name}");
        session.Wait(Clouds);
    }

    [Command(1, CommandAttribute.Any)]
    public void Order(PlayLine line) => BrixGame.GmWords.Run(string.Join(' ', line.Words));

    /// <summary>Taps the ground at x and z.</summary>
    [Command(2)]
    public void Walk(PlayLine line)
    {
        var place = new Vector3(line.SignedValue(0), 0, line.SignedValue(1));
        BrixRoot.Scene.CheckPositonByRayCast(ref place);
        var onScreen = BrixRoot.BrixCamera.Camera.WorldToViewport(place);
        if (onScreen is not { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 })
            throw line.Fault("that place is out of sight");

        session.Hand.Tap(new Vector2(onScreen.X, 1 - onScreen.Y) * Screen.Size);
    }

    /// <summary>Sends the hero to x and z, in sight or not, and waits until she is there.</summary>
    [Command(2, 3)]
    public void Go(PlayLine line)
    {
        var place = new Vector3(line.SignedValue(0), 0, line.SignedValue(1));
        BrixRoot.Scene.CheckPositonByRayCast(ref place);
        (BrixRoot.SceneImp.Hero as IBrixActorEntity)?.MoveTo(place);
        Stands(line);
    }

    /// <summary>Waits until the hero stands at x and z, or as near as a third number allows.</summary>
    [Command(2, 3)]
    public void Stands(PlayLine line)
    {
        var hero = BrixRoot.SceneImp.Hero as IBrixActorEntity ?? throw line.Fault("there is no hero");
        var place = new Vector3(line.SignedValue(0), 0, line.SignedValue(1));
        session.WaitFor(line, () => !hero.IsMoving && Vector3.Distance(hero.Position.Flat(), place) <= line.Value(2, 0.2f), () => $"she is at {hero.Position}");
    }
}
