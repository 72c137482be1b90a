namespace Peers.Game.Neighbours;

/// <summary>Somebody who lives in the valley even when nobody else plays.</summary>
/// <param name="Buildings">What stands on the farm beside what every farm has, by the numbers of their kinds.</param>
public sealed record Neighbour(string Name, int Level, int Nation, int Portrait, string Slogan, int[] Buildings)
{
    private const int Plot = 1101, CowPen = 1202, PigPen = 1203, SheepPen = 1204, AppleTree = 1301, CherryTree = 1302;
    private const int FeedMill = 2001, Bakery = 2002, Dairy = 2003, SugarMill = 2004, SnackStand = 2005, JuicePress = 2007, PieOven = 2008;
    private const int FlowerBed = 3001, Bench = 3002, Lamp = 3003, Scarecrow = 3004, Well = 3005, Fountain = 3006, Gazebo = 3007, Windmill = 3008;

    public string Account => "neighbour:" + Name;

    /// <summary>Who the neighbour is on the platform on which players have their friends.</summary>
    public string PlatformId => Name.Replace(" ", "");

    public static IReadOnlyList<Neighbour> All { get; } =
    [
        new("Greta", 5, 1, 9, "Eggs from happy hens",
        [
            Plot, Plot, Plot, Plot,
            FeedMill, Bakery, AppleTree, Scarecrow, FlowerBed, FlowerBed, Bench,
        ]),
        new("Old Tom", 8, 2, 8, "Everything must go!",
        [
            Plot, Plot, Plot, Plot, Plot, Plot,
            FeedMill, CowPen, Bakery, Dairy, SnackStand, AppleTree, AppleTree, Well, Bench, Lamp,
        ]),
        new("Mei", 12, 3, 4, "Fresh every morning",
        [
            Plot, Plot, Plot, Plot, Plot, Plot, Plot, Plot,
            FeedMill, CowPen, PigPen, Bakery, Dairy, SugarMill, JuicePress, AppleTree, AppleTree, Gazebo, Fountain,
            FlowerBed, FlowerBed, Lamp, Lamp,
        ]),
        new("Captain Ruiz", 16, 4, 10, "Straight from the harbour",
        [
            Plot, Plot, Plot, Plot, Plot, Plot, Plot, Plot,
            FeedMill, CowPen, PigPen, SheepPen, Bakery, Dairy, SugarMill, PieOven, AppleTree, CherryTree, CherryTree,
            Windmill, Fountain, Well, Bench, Bench,
        ]),
    ];
}
