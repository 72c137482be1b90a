using System.Numerics;
using BrixEngine;

namespace BrixGame;

/// <summary>Villagers who hurry to and fro around the place where the level begins, each on a way of his own.</summary>
internal sealed class Crowd
{
    private const string Template = "villager";
    private const int Most = 200;
    private const float Reach = 9;

    /// <summary>How often a way is looked for before a villager stays at home.</summary>
    private const int Tries = 20;

    private readonly List<IBrixActorEntity> villagers = [];

    private static IBrixGameScene Scene => BrixRoot.Scene;

    /// <summary>Calls villagers, or sends them away, until there are so many.</summary>
    public void Gather(int count)
    {
        count = Math.Clamp(count, 0, Most);
        while (villagers.Count > count)
        {
            Scene.DelEntity(villagers[^1]);
            villagers.RemoveAt(villagers.Count - 1);
        }

        for (var missing = count - villagers.Count; missing > 0; missing--)
        {
            var villager = People.Make(Template, 2 + Random.Shared.NextSingle(), EShadowType.E_FakeShadow);
            if (FindWay(villager) is { } way)
                Walk(villager, way);
            else
                Scene.DelEntity(villager);
        }
    }

    /// <summary>All stand still and play the act.</summary>
    public void Perform(string file)
    {
        if (villagers.Count == 0)
            Remarks.Say("Call a crowd first.");

        foreach (var villager in villagers)
        {
            villager.StopMove();
            villager.PlayAct(file);
        }
    }

    private void Walk(IBrixActorEntity villager, List<Vector3> way)
    {
        // Whoever bumps into somebody stops for good: they pass through each other and through the hero.
        villager.CollisionRadius = 0;
        villager.Position = way[0];
        Action? turnBack = null;
        turnBack = () =>
        {
            way.Reverse();
            villager.MoveTo(way, turnBack);
        };
        villager.OnLoadResource += () => villager.MoveTo(way, turnBack);
        villager.Load();
        villagers.Add(villager);
    }

    private static List<Vector3>? FindWay(IBrixActorEntity villager)
    {
        for (var i = 0; i < Tries; i++)
        {
            List<Vector3>? way = null;
            var (start, end) = (AnyPlace(), AnyPlace());
            if (!People.HasRoom(villager, start) || !People.HasRoom(villager, end))
                continue;

            if (Scene.GetPath(start, end, ref way, villager, 0) == DetourState.DT_SUCCESS && way is { Count: > 1 })
                return way;
        }

        return null;
    }

    private static Vector3 AnyPlace()
    {
        var place = Scene.GetBornPoint(0) + new Vector3(Random.Shared.NextSingle() * 2 - 1, 0, Random.Shared.NextSingle() * 2 - 1) * Reach;
        Scene.CheckPositonByRayCast(ref place);
        return place;
    }
}
