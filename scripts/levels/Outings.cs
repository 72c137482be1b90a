using BrixEngine;
using msg;

namespace BrixGame;

/// <summary>The way from the farm into the walk-about levels and home again. Clouds hide how one takes the place of the other.</summary>
public sealed class Outings(FarmScene farm) : BrixModule
{
    private readonly Hero hero = new();
    private readonly Crowd crowd = new();
    private readonly Tumblers tumblers = new();
    private readonly Troupe troupe = new();
    private readonly Moods moods = new();
    private readonly Exhibits exhibits = new();

    /// <summary>The level that is loaded or entered; none on the farm.</summary>
    private Level? level;

    /// <summary>Takes its place the moment that it is left: a scene that is at hand is entered within the call that loads it.</summary>
    private Level? coming;

    /// <summary>Where the player wants to go once the clouds have closed.</summary>
    private string? goal;
    private float closedAt;
    private bool isUnderWay, isLevelReady;

    private static IBrixGameScene Scene => BrixRoot.Scene;

    public override void Start()
    {
        Functions.Scene.SwichtScene += SetOut;
        GmWords.Add("level NAME", $"Goes into a walk-about level:\\n\\n{Level.Names}", SetOut, GmCategory.Game);
        GmWords.Add("farm", "Goes home from a level.", _ => SetOut(FarmScene.Name), GmCategory.Game);
        LevelOrders.AddAll(hero, crowd, tumblers, troupe, moods);
        Scene.OnEnterScene += Enter;
        Scene.OnDynamicLoadedOk += () => isLevelReady = level is not null;
        Scene.OnLeaveScene += Leave;
        Events.Scene.OnClickInScene += hero.WalkTo;
        Troupe.Listen();
        CameraHand.Listen();
        Server.On<SCInitData>(_ => GiveUp());
    }

    public override void Update()
    {
        troupe.Update();
        moods.Update();
        exhibits.Update();
        CameraHand.Update();
        if (goal is { } name && TimeUtil.RealtimeSinceStartup >= closedAt)
            Go(name);
        else if (isLevelReady && (level!.BringsHero || hero.IsThere))
            Arrive();
    }

    private void SetOut(string name)
    {
        var isOnFarm = (bool)SceneStaticData.MainCamera;
        var isPossible = name == FarmScene.Name ? !isOnFarm : Level.Named(name) is not null;
        if (!isPossible)
            Remarks.Say($"There is no way to \"{name}\".");
        // Before the login he is in neither place.
        if (!isPossible || isUnderWay || (!isOnFarm && level is null))
            return;

        (goal, isUnderWay, closedAt) = (name, true, TimeUtil.RealtimeSinceStartup + Visits.Closing);
        Visits.CloseClouds();
    }

    private void Go(string name)
    {
        goal = null;
        if (Level.Named(name) is not { } next)
        {
            farm.Enter(ComeHome);
            return;
        }

        if (level is null)
            farm.Leave();

        coming = next;
        moods.ChooseQuality();
        Scene.LoadScene(name, next.HasNavmesh, clearRes: true);
    }

    private void Enter()
    {
        if (level is { BringsHero: false })
            hero.Appear(level);
    }

    private void Arrive()
    {
        isUnderWay = isLevelReady = false;
        hero.Begin();
        moods.Begin(hero.Actor);
        exhibits.Begin();
        Functions.UI.ShowUI(LevelUI.Template);
        Visits.PartClouds();
    }

    /// <summary>Whoever loads another scene, nothing of the level may stay.</summary>
    private void Leave()
    {
        (level, coming, isLevelReady) = (coming, null, false);
        moods.End();
        exhibits.End();
        hero.Vanish();
        crowd.Gather(0);
        tumblers.Gather(0, null);
        troupe.Dismiss();
        Functions.UI.HideUI(LevelUI.Template);
        Scene.ClearTileData();
        foreach (var tile in level?.Tiles ?? [])
            Scene.AddTileData(tile);
    }

    /// <summary>The farm has gone on meanwhile: it is asked for as at the end of a visit, which parts the clouds too.</summary>
    private void ComeHome()
    {
        isUnderWay = false;
        HomecomingMod.ShowScreens();
        Server.Send(new CSVisitHuman { OtherId = PlayerInfo.Instance.HumanId, Vtype = EVisitType.VisitFriend });
    }

    /// <summary>A new login brings the player home, wherever he was going.</summary>
    private void GiveUp()
    {
        (goal, isUnderWay) = (null, false);
        Events.UICloud.HideCloud.SafeInvoke();
    }
}
