using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>People who stand around the hero and watch her, until they are pushed over.</summary>
internal sealed class Tumblers
{
    private const int Most = 10;
    private const float Distance = 2.2f, Speed = 3, Push = 5, Mass = 20, Blow = 2500;

    /// <summary>The middle and the radius of a head, which is far larger than a ragdoll reckons by the shoulders.</summary>
    private const string Skull = "(0.0, 0.3, 0.0):0.25";

    /// <summary>Degrees by which they stand turned away from her, so that their heads have something to do.</summary>
    private const float Askew = 50;

    private readonly List<IBrixActorEntity> people = [];

    /// <summary>Sends away those who are there, lying or not, and calls so many new ones.</summary>
    public void Gather(int count, IEntity? watched)
    {
        people.ForEach(BrixRoot.Scene.DelEntity);
        people.Clear();
        count = Math.Min(count, Most);
        for (var i = 0; i < count && watched is not null; i++)
            people.Add(Call(watched.Position, 360f * i / count + 30));
    }

    /// <summary>Pushes them all over backwards; where nobody stands, somebody is called for it.</summary>
    public void PushOver(IEntity watched)
    {
        if (people.Count == 0)
            Gather(1, watched);
        foreach (var person in people)
        {
            if (person.SceneObject)
                Topple(person);
            else
                person.OnLoadResource += () => Topple(person);
        }
    }

    /// <summary>Those who stand there stumble from a blow on the chest; without one they get up again.</summary>
    public void Trip(bool isHit)
    {
        if (people.Count == 0)
            Remarks.Say("Call some friends first.");

        foreach (var person in people)
        {
            if (person.SceneObject is not { } figure)
                continue;

            var ragdoll = figure.Get<MyRagdoll>() ?? Measure(figure);
            (ragdoll.addForce, ragdoll.reset) = (isHit, !isHit);
        }
    }

    private static MyRagdoll Measure(SceneObject figure)
    {
        var ragdoll = figure.Add<MyRagdoll>();
        ragdoll.force = Blow;
        ragdoll.Build();
        ragdoll.sphereDic[ragdoll.headName] = Skull;
        return ragdoll;
    }

    private static IBrixActorEntity Call(Vector3 middle, float degrees)
    {
        var place = middle + Vector3.Transform(Vector3.UnitZ * Distance, Rotations.About(Vector3.UnitY, degrees));
        BrixRoot.Scene.CheckPositonByRayCast(ref place);
        var person = People.Make("person", Speed, Moods.Shadow);
        person.EnableCollid = true;
        person.Position = place;
        person.Orientation = Vector3.Transform((middle - place).Flat(), Rotations.About(Vector3.UnitY, Askew));
        person.OnLoadResource += () =>
        {
            person.SetLookaAtSwitch(true);
            person.UpdateLookAtPos(middle + Vector3.UnitY * 1.2f);
        };
        person.Load();
        return person;
    }

    private static void Topple(IBrixActorEntity person) => person.ApplyForce(Push, new Vector3(0, 0.6f, -1), Mass);
}
