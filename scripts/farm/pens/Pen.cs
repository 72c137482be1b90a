using msg;
using Stage;

namespace BrixGame;

/// <summary>A pen with its animals. A bubble over it tells what they have to give.</summary>
public sealed class Pen : Building
{
    private readonly List<PenAnimal> animals = [];
    private readonly Bubble bubble;

    public Pen(ConfBuildingBasics conf)
    {
        InitConfData(conf);
        NeedUpdate = true;
        NeedUpdateInNeighbor = true;
        Kind = ConfFeed.Get(conf.sn)!;
        Animal = ConfAnimalType.Get(Kind.AnimalSn)!;
        bubble = new Bubble(this);
    }

    public ConfFeed Kind { get; }

    public ConfAnimalType Animal { get; }

    public IReadOnlyList<PenAnimal> Animals => animals;

    public bool HasReady => animals.Exists(static animal => animal.IsReady);

    /// <summary>Whether anybody wants to be fed who has not just been.</summary>
    public bool HasHungry => animals.Exists(static animal => animal is { IsHungry: true, IsWaiting: false });

    /// <summary>The feed that is left when those who have just been fed have eaten.</summary>
    public int FeedLeft => GameUtil.GetItemCount(Kind.EatSn) - animals.Count(static animal => animal.IsWaiting);

    /// <summary>The pen in which a picked object lives, and who it is; none for everything else.</summary>
    public static Pen? Of(SceneObject? picked, out PenAnimal? who)
    {
        who = null;
        if (BrixGame.Animal.GetAnimalByObject(picked) is not { } animal)
            return null;

        foreach (var building in buildDic.Values)
        {
            if (building is Pen pen && (who = pen.animals.Find(one => one.Is(animal))) is not null)
                return pen;
        }

        return null;
    }

    /// <summary>Puts an animal in, or tells how it is now.</summary>
    public void Show(DFeedInfo info)
    {
        if (info.AnimalId < animals.Count)
            animals[info.AnimalId].Apply(info);
        else
            animals.Add(new PenAnimal(this, info));
    }

    public override void Update()
    {
        foreach (var animal in animals)
            animal.Live(Position);
        if (IsSelf)
            bubble.Show(HasReady ? Kind.GrowIcon : "");
    }

    public override void ClickBuilding()
    {
        base.ClickBuilding();
        if (IsSelf && CheckBuildingValid())
            PenUI.Show(this);
    }

    public override void Dispose()
    {
        bubble.Dispose();
        foreach (var animal in animals)
            animal.Dispose();
        animals.Clear();
        base.Dispose();
    }
}
