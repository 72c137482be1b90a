using System.Numerics;
using msg;
using Stage;

namespace BrixGame;

/// <summary>An animal in its pen: it walks about, eats, sleeps, and waits for somebody to take what it gives.</summary>
public sealed class PenAnimal
{
    /// <summary>Units a second.</summary>
    private const float Pace = 0.3f;

    /// <summary>How far it strays from its own corner of the pen.</summary>
    private const float Range = 0.2f;

    /// <summary>Seconds for which it eats what it is given, for which it thanks, and for which it enjoys company.</summary>
    private const float Meal = 5, Thanks = 1.1f, Joy = 0.8f;

    /// <summary>Seconds for which it tells that it is hungry.</summary>
    private const float Complaint = 5;

    /// <summary>The clip among those of a mood with which it walks.</summary>
    private const int Walking = 1;

    /// <summary>The parts of the figures that are seen only at times: what the animal gives, and what it eats.</summary>
    private const string Produce = "produce", Feed = "feed";

    /// <summary>Where each has its corner: the shed and the trough are in the way elsewhere.</summary>
    private static readonly Vector2[] corners = [new(0, -0.2f), new(-0.52f, -0.3f), new(0.1f, -0.56f), new(0.66f, -0.28f), new(0.94f, -0.08f), new(-0.98f, -0.08f)];

    private readonly Animal body;
    private readonly ConfAnimalType kind;
    private readonly ConfAnimalAI nature;
    private readonly Bubble bubble;
    private readonly string meal;
    private readonly Vector2 corner;
    private readonly bool isOwn;
    private Vector2 place, target;
    private float readyAt, busyUntil, eatsUntil, complainsAt;
    private bool isWalking, wasReady;
    private SceneObject? produce, feed;

    public PenAnimal(Pen pen, DFeedInfo info)
    {
        (kind, isOwn) = (pen.Animal, pen.IsSelf);
        nature = ConfAnimalAI.Get(kind.AI)!;
        meal = GameUtil.GetItemIcon(pen.Kind.EatSn);
        corner = place = corners[info.AnimalId % corners.Length];
        complainsAt = TimeUtil.RealtimeSinceStartup + nature.ActRandomEnd * Random.Shared.NextSingle();
        var box = kind.ColliderInfo;
        body = new Animal { ColliderCenter = new Vector3(box[0], box[1], box[2]), ColliderSize = new Vector3(box[3], box[4], box[5]) };
        bubble = new Bubble(pen, body, height: 66, size: 0.72f);
        Apply(info);
        body.SetAnimalRes(kind.BuildingModel_feed);
    }

    public bool IsHungry { get; private set; }

    /// <summary>Whether it has been given its feed, and the server has not agreed yet.</summary>
    public bool IsWaiting { get; private set; }

    /// <summary>Whether it has something to give.</summary>
    public bool IsReady => !IsHungry && Left <= 0;

    /// <summary>Seconds until it has something to give.</summary>
    public float Left => readyAt - TimeUtil.RealtimeSinceStartup;

    /// <summary>The middle of its figure.</summary>
    public Vector3 Position => body.Position + new Vector3(0, kind.Height / 2, 0);

    public bool Is(Animal animal) => animal == body;

    public void Apply(DFeedInfo info)
    {
        IsHungry = info.GrowTime < 0;
        readyAt = TimeUtil.RealtimeSinceStartup + info.GrowTime / 1000f;
    }

    public void Eat()
    {
        IsWaiting = true;
        Do(kind.feedAniName[0], Meal);
        eatsUntil = busyUntil;
    }

    /// <summary>The server has agreed to its meal, or refused it.</summary>
    public void EndWaiting() => IsWaiting = false;

    public void Thank() => Do(kind.harvestingAniName, Thanks);

    /// <summary>Somebody has touched it.</summary>
    public void Enjoy() => Do(kind.ClickAniName, Joy);

    /// <summary>One frame in its pen.</summary>
    public void Live(Vector3 pen)
    {
        var now = TimeUtil.RealtimeSinceStartup;
        if (now >= busyUntil || (IsReady && !wasReady))
            Decide();
        if (isWalking)
            Walk();

        // Who is lower on the screen stands in front; all of them stand in front of their pen.
        body.Position = pen + new Vector3(place, (place.Y - 1) * 0.01f);
        if (produce is null && body.DisplayObj is { } figure)
            Dress(figure);
        Show(produce, IsReady);
        Show(feed, now < eatsUntil);
        if (isOwn)
            Complain(now);
    }

    public void Dispose()
    {
        bubble.Dispose();
        // Others get the figure as it was.
        Show(produce, false);
        Show(feed, false);
        body.Dispose();
    }

    private static void Show(SceneObject? part, bool visible)
    {
        if (part is not null && part.ActiveSelf != visible)
            part.SetActive(visible);
    }

    /// <summary>The figure has come.</summary>
    private void Dress(SceneObject figure)
    {
        (produce, feed) = (figure.Child(Produce), figure.Child(Feed));
        // A finger finds it among the buildings, not through them.
        figure.Layer = LayerDef.Number(GameConst.SpriteBuildingLayer);
    }

    private void Do(string clip, float seconds)
    {
        isWalking = false;
        body.Play(clip);
        busyUntil = TimeUtil.RealtimeSinceStartup + seconds;
    }

    private void Decide()
    {
        wasReady = IsReady;
        var clips = IsReady ? kind.canharvestAniName : IsHungry ? kind.hungerAniName : kind.feedAniName;
        // One time in a few it only stands and looks.
        var choice = IsReady ? 0 : Random.Shared.Next(clips.Length + 1);
        Do(choice < clips.Length ? clips[choice] : kind.StandAniName, float.Lerp(nature.ActRandomStart, nature.ActRandomEnd, Random.Shared.NextSingle()));
        if (choice != Walking)
            return;

        isWalking = true;
        target = corner + Range * new Vector2(2 * Random.Shared.NextSingle() - 1, Random.Shared.NextSingle() - 0.5f);
        body.Scale = new Vector3(target.X < place.X ? -1 : 1, 1, 1);
    }

    private void Walk()
    {
        var way = target - place;
        var step = Pace * TimeUtil.DeltaTime;
        if (way.Length() > step)
        {
            place += Vector2.Normalize(way) * step;
            return;
        }

        // It is there: on to something else.
        busyUntil = 0;
    }

    private void Complain(float now)
    {
        var isUnhappy = IsHungry && !IsWaiting;
        bubble.Show(isUnhappy && now >= complainsAt ? meal : "");
        if (isUnhappy && now > complainsAt + Complaint)
            complainsAt = now + nature.tipsInterval + nature.tipsRandomInterval * Random.Shared.NextSingle();
    }
}
