using BrixGame;

namespace Peers.Game.Rules;

/// <summary>Everything that a player owns. It knows what it holds, not what is allowed: that is up to the rules.</summary>
public sealed class Farm(long id)
{
    private readonly Dictionary<long, Building> buildings = [];
    private readonly Dictionary<int, int> items = [];
    private readonly List<int> stored = [];

    public long Id { get; } = id;
    public Player Player { get; init; } = new();
    public Deeds Deeds { get; init; } = new();
    public Mailbox Mailbox { get; init; } = new();
    public Stall Stall { get; init; } = new();
    public Circle Circle { get; init; } = new();
    public Harbour Harbour { get; init; } = new();
    public Dragon Dragon { get; init; } = new();
    public FarmChanges Changes { get; } = new();

    public IReadOnlyCollection<Building> Buildings => buildings.Values;
    public IReadOnlyDictionary<int, int> Items => items;

    /// <summary>Kinds of buildings that lie in the storage; a kind stands there as often as there are buildings of it.</summary>
    public IReadOnlyList<int> Stored => stored;

    public Building? Building(long id) => buildings.GetValueOrDefault(id);

    public int Count(int item) => items.GetValueOrDefault(item);

    public int CountBuildings(int sn) => buildings.Values.Count(building => building.Sn == sn);

    /// <summary>Changes a building; what happens to it beside this is forgotten at the next start.</summary>
    public void Change(Building building, Action<Building> change)
    {
        change(building);
        Changes.Buildings.Add(building.Id);
    }

    public void ChangePlayer(Action<Player> change)
    {
        change(Player);
        Changes.Player = true;
    }

    /// <summary>Changes one of the pages on which a farm keeps what belongs to no building.</summary>
    public void ChangePage<T>(T page, Action<T> change) where T : class
    {
        change(page);
        Changes.Pages.Add(page);
    }

    /// <summary>Counts what achievements are given for.</summary>
    public void Note(AchievementKind deed, int times = 1)
    {
        ChangePage(Deeds, deeds => deeds.Counts[deed] = (int)Math.Min(int.MaxValue, deeds.Counts.GetValueOrDefault(deed) + (long)times));
        Changes.Deeds.Add(deed);
    }

    public void Receive(Letter letter)
    {
        ChangePage(Mailbox, box => box.Put(letter));
        Changes.Letters.Add(letter);
    }

    public void Add(Building building)
    {
        buildings.Add(building.Id, building);
        Changes.Buildings.Add(building.Id);
    }

    /// <summary>Takes a building away for good.</summary>
    public void Remove(Building building)
    {
        buildings.Remove(building.Id);
        Changes.Buildings.Add(building.Id);
    }

    public void Store(Building building)
    {
        buildings.Remove(building.Id);
        stored.Add(building.Sn);
        Changes.Buildings.Add(building.Id);
        Changes.Stored.Add((building.Sn, true));
    }

    /// <summary>Takes a building of a kind out of the storage; answers false when there is none.</summary>
    public bool Unstore(int sn)
    {
        if (!stored.Remove(sn))
            return false;

        Changes.Stored.Add((sn, false));
        return true;
    }

    /// <summary>Adds items, or takes them away. There must be enough of them.</summary>
    public void Give(int item, int amount)
    {
        int before = Count(item);
        int after = checked(before + amount);
        if (after < 0)
            throw new InvalidOperationException($"{-amount} of item {item} were taken from {before}");
        if (amount == 0)
            return;

        Changes.Items.TryAdd(item, before);
        if (after == 0)
            items.Remove(item);
        else
            items[item] = after;
    }

    /// <summary>Puts back what was saved. It is no change.</summary>
    public void Restore(IEnumerable<Building> savedBuildings, IEnumerable<(int Item, int Amount)> savedItems, IEnumerable<int> savedKinds)
    {
        foreach (Building building in savedBuildings)
            buildings.Add(building.Id, building);
        foreach ((int item, int amount) in savedItems)
            items.Add(item, amount);
        stored.AddRange(savedKinds);
    }
}
