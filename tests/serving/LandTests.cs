/*
 * Checks how trees are cleared and pieces of land are opened, mostly by calling FarmRules directly
 * in this process, and once through a server with a login. The constructor loads the game data and
 * builds map and rules for each test; the data folder serves the server test and is deleted at the
 * end.
 */
using BrixGame;
using msg;
using Peers.Game.Rules;
using Tests.Core;
using Tests.Tables;

namespace Tests.Serving;

/// <summary>
/// GameData is loaded into state that the whole process shares, so these tests belong to the
/// collection for globals, whose tests do not run beside each other.
/// </summary>
[Collection(GlobalsCollection.Name)]
public sealed class LandTests : IDisposable
{
    private const int Axe = 607, Saw = 608, Deed = 611, Mallet = 612, Stake = 613, FlowerBed = 3001;

    private readonly FarmMap map;
    private readonly FarmRules rules;
    private readonly string data = PeerProcess.NewData();

    public LandTests()
    {
        GameData.Load();
        map = new FarmMap(GameData.Map);
        // Ids count up from 1 and the random numbers have a fixed seed, so each run sees the same
        // farm.
        var ids = 0L;
        rules = new FarmRules(map, new Random(1), () => ++ids);
    }

    public void Dispose() => Directory.Delete(data, recursive: true);

    [Fact]
    public void A_tree_gives_way_to_the_right_tool_and_leaves_room()
    {
        var farm = rules.NewFarm(1, 0);
        // Brings the stock to exactly one axe whatever a new farm holds: with three at hand it
        // gives -2.
        farm.Give(Axe, 1 - farm.Count(Axe));
        var tree = FirstTree(Axe);

        Assert.Equal(Refusal.NoRoom, rules.Buildings.Create(farm, FlowerBed, tree.X, tree.Y, fromStorage: false, 0, out _));
        Assert.Equal(Refusal.None, rules.Land.Clear(farm, tree.X, tree.Y));
        Assert.Equal(Refusal.Impossible, rules.Land.Clear(farm, tree.X, tree.Y));
        Assert.Equal(Refusal.None, rules.Buildings.Create(farm, FlowerBed, tree.X, tree.Y, fromStorage: false, 0, out _));
        // The only axe does not help with a tree that takes a saw, and no saw was given.
        Assert.Equal(Refusal.NotEnough, rules.Land.Clear(farm, FirstTree(Saw).X, FirstTree(Saw).Y));
    }

    [Fact]
    public void Every_piece_of_land_costs_more_than_the_last()
    {
        var farm = rules.NewFarm(1, 0);
        farm.ChangePlayer(player => player.Level = 30);
        var before = 0;
        foreach (var piece in map.Land)
        {
            // Tops up before each piece, so that a growing price never ends in a refusal.
            foreach (var item in (int[])[Money.Coins, Deed, Mallet, Stake])
                farm.Give(item, 100_000);
            var coins = farm.Count(Money.Coins);
            Assert.Equal(Refusal.None, rules.Land.Open(farm, piece.X, piece.Y));
            Assert.True(coins - farm.Count(Money.Coins) > before);
            before = coins - farm.Count(Money.Coins);
        }
        Assert.True(map.Trees.All(tree => tree.Cells.All(map.IsGround)), "A tree stands where nothing can be built");
    }

    [Fact]
    public void What_is_cleared_is_still_clear_after_the_next_login()
    {
        using var server = PeerProcess.Start(data);
        using var farmer = new Farmer(server.GamePort);
        farmer.LogIn("ida", PeerProcess.TokenFor("ida", data));
        var (tree, piece) = (FirstTree(Axe), map.Land.First());

        Assert.True(farmer.Ask<SCMapClear>(new CSMapClear { Pos = new DVector2 { X = tree.X, Y = tree.Y } }).Result);
        // A new player may not open this land yet, so only the tree is expected to be changed
        // later.
        Assert.False(farmer.Ask<SCMapUnlock>(new CSMapUnlock { Rect = new DRectangle { X = piece.X, Y = piece.Y, W = 4, H = 4 } }).Result);
        farmer.Look();
        Assert.Equal([tree.Index], farmer.Farm.TreesList);
    }

    /// <summary>The first tree on the open land of a new farm that takes this tool.</summary>
    private Obstacle FirstTree(int tool) => map.Trees.First(tree => tree.Kind.ExpendType.Contains(tool) && tree.Cells.All(cell => map.LandAt(cell) is null));
}
