using System.Numerics;
using msg;

namespace BrixGame;

/// <summary>An animal in its pen: it walks about, eats, and waits for somebody to take what it gives.</summary>
public sealed class PenAnimal : Animal
{
    /// <summary>Units a second.</summary>
    private const float Pace = 0.35f;

    /// <summary>Seconds for which it stays in a place.</summary>
    private const float ShortestRest = 2, LongestRest = 7;

    /// <summary>Seconds for which it eats, and for which it thanks.</summary>
    private const float Meal = 5, Thanks = 1.1f;

    private static readonly Random dice = new();

    private readonly ConfAnimalType kind;
    private Vector2 place, target;
    private float readyAt, busyUntil, restUntil;

    public PenAnimal(ConfAnimalType kind, DFeedInfo info)
    {
        this.kind = kind;
        place = target = Somewhere();
        Apply(info);
        ColliderSize = Vector3.Zero;
        AnimalName = kind.BuildingModel_feed;
    }

    public bool IsHungry { get; private set; }

    /// <summary>Whether it has been given its feed, and the server has not agreed yet.</summary>
    public bool IsWaiting { get; private set; }

    /// <summary>Whether it has something to give.</summary>
    public bool IsReady => !IsHungry && Left <= 0;

    /// <summary>Seconds until it has something to give.</summary>
    public float Left => readyAt - TimeUtil.RealtimeSinceStartup;

    public void Apply(DFeedInfo info)
    {
        (IsHungry, IsWaiting) = (info.GrowTime < 0, false);
        readyAt = TimeUtil.RealtimeSinceStartup + info.GrowTime / 1000f;
    }

    public void Eat()
    {
        IsWaiting = true;
        Do(kind.feedAniName[0], Meal);
    }

    public void Thank() => Do(kind.harvestingAniName, Thanks);

    /// <summary>One frame in its pen.</summary>
    public void Live(Vector3 pen)
    {
        // Who is lower on the screen stands in front; all of them stand in front of their pen.
        Position = pen + new Vector3(place, (place.Y - 1) * 0.01f);
        var now = TimeUtil.RealtimeSinceStartup;
        if (now < busyUntil)
            return;

        if (IsReady)
            Play(kind.canharvestAniName[0]);
        else if (now < restUntil)
            Play(IsHungry ? kind.hungerAniName[0] : kind.StandAniName);
        else
            Walk(now);
    }

    private void Do(string clip, float seconds)
    {
        Play(clip);
        busyUntil = TimeUtil.RealtimeSinceStartup + seconds;
    }

    private void Walk(float now)
    {
        var way = target - place;
        var step = Pace * TimeUtil.DeltaTime;
        if (way.Length() <= step)
        {
            target = Somewhere();
            restUntil = now + float.Lerp(ShortestRest, LongestRest, dice.NextSingle());
            return;
        }

        place += Vector2.Normalize(way) * step;
        Scale = new Vector3(way.X < 0 ? -1 : 1, 1, 1);
        Play(kind.feedAniName[^1]);
    }

    /// <summary>A place in the open half of the pen.</summary>
    private static Vector2 Somewhere()
    {
        var (across, along) = (dice.NextSingle() - 0.5f, dice.NextSingle() - 0.5f);
        return new Vector2((across + along) * 0.9f - 0.25f, (across - along) * 0.45f - 0.25f);
    }
}
