/*
 * Runs a GameServer inside the test on a Machine whose date and working time are moved by hand,
 * and checks that waits, daily tries and gifts come through jumps of the date. Restart closes the
 * server, shifts the date and opens a new server on the same database, so farms carry over while
 * server and line are replaced. A Farmer belongs to one line and has to arrive anew after a
 * restart; its Idle hook runs Round, which passes messages and lets the server work. One test
 * calls the rules directly instead and compares farms as text.
 */
using System.Text.Json;
using BrixGame;
using msg;
using Peers.Game;
using Peers.Game.Rules;
using Tests.Core;
using Tests.Playing;
using Tests.Tables;
using Building = Peers.Game.Rules.Building;

namespace Tests.Serving;

/// <summary>Farms that are opened under another date than the one under which they were left.</summary>
[Collection(GlobalsCollection.Name)]
public sealed class WrongDateTests : ILoginCheck, IDisposable
{
    private const long Second = 1000, Day = 24 * 60 * 60 * Second;
    private const int Wheat = 101, ChickenFeed = 401, SlingStone = 703;
    private const int Dock = 1006, Plot = 1101, ChickenPen = 1201, AppleTree = 1301, Bakery = 2002, BreadRecipe = 9;

    private readonly string data = Directory.CreateTempSubdirectory("farm-dates-").FullName;
    /// <summary>
    /// Outlives the servers: each GameClock that Open makes reads this same machine, so its date
    /// and time go on through a restart.
    /// </summary>
    private readonly Machine machine = new();
    private GameServer server;
    private Line line;

    public WrongDateTests()
    {
        GameData.Load();
        (server, line) = Open();
    }

    /// <summary>
    /// The server gets this object as its login check; the same answer for every token lets Arrive
    /// log in without an issued one.
    /// </summary>
    int ILoginCheck.RefusalOf(string account, string token) => 0;

    public void Dispose()
    {
        // The store has to let go of its database before the folder is deleted.
        Close();
        Directory.Delete(data, recursive: true);
    }

    /// <param name="before">Days by which the date moves before the servers start.</param>
    /// <param name="meanwhile">The same while wheat is sown that takes a minute.</param>
    /// <param name="after">The same once the servers have ended, 20 seconds later.</param>
    /// <param name="left">The seconds that the wheat takes after the next start.</param>
    [Theory]
    [InlineData(0, 0, 0, 40)]
    [InlineData(0, 20, -20, 40)]
    [InlineData(0, -20, 20, 40)]
    [InlineData(0, -20, 0, 40)]
    [InlineData(0, 20, 0, 0)]
    [InlineData(0, 0, 20, 0)]
    [InlineData(20, 0, -20, 40)]
    [InlineData(20, 0, -20, 60, false)]
    [InlineData(0, 0, -9000, 40)]
    [InlineData(0, 0, -9000, 60, false)]
    public void Wheat_goes_on_growing_where_it_stood_whatever_the_date_does(int before, int meanwhile, int after, int left, bool saysGoodbye = true)
    {
        // The minute less the 20 seconds worked before the logout makes the 40 in the rows. Where
        // the date ends up 20 days ahead, nothing is left; where it goes back and there was no
        // logout, the full 60 are.
        Restart(before);
        long plot;
        using (Farmer anna = Arrive())
        {
            // Here the date moves under a running server, unlike in Restart.
            machine.Date = machine.Date.AddDays(meanwhile);
            plot = anna.Farm.BuildingsList!.Last(building => building is { Sn: Plot, Farm.FarmerId: 0 }).Id;
            Assert.True(anna.Ask<SCSoilPlantResult>(new CSSoilPlant { SoilId = plot, FarmerId = ConfBotany.array[0].sn, TimeSec = 0 }).Result);
            machine.Work(seconds: 20);
            if (saysGoodbye)
                anna.Ask<SCLogout>(new CSLogout());
        }

        Restart(after);
        Assert.Equal(left, SecondsLeft());

        // What is left is left for good.
        machine.Work(left);
        // The wheat has now had its whole time, and another start must not give it a new wait.
        Restart(0);
        Assert.Equal(0, SecondsLeft());

        long SecondsLeft()
        {
            using Farmer anna = Arrive();
            return anna.Farm.BuildingsList!.Single(building => building.Id == plot).Farm!.Time / Second;
        }
    }

    [Fact]
    public void A_day_under_a_wrong_date_costs_no_gift_and_no_raid_of_the_next()
    {
        Arrive().Dispose();

        Restart(9000);
        using (Farmer anna = Arrive())
        {
            var (farm, now) = (server.FarmOf(anna.HumanId)!, server.Clock.Now);
            // Takes away as many stones as there are raids left; the next line books all remaining
            // thefts as flown today. Both counts have to be 0 here, or the tries found later would
            // prove nothing.
            farm.Give(SlingStone, -server.Rules.Raids.Left(farm, now));
            farm.ChangePage(farm.Dragon, dragon => (dragon.Day, dragon.Flights) = (now / Day, server.Rules.Thefts.Left(farm, now)));
            Assert.Equal((0, 0), TriesOf(farm));
            anna.Ask<SCLogout>(new CSLogout());
        }

        // 9000 days forward and 8999 back make one day after the first visit, so new tries and a
        // gift are due.
        Restart(-8999);
        using (Farmer anna = Arrive())
        {
            var farm = server.FarmOf(anna.HumanId)!;
            var (raids, thefts) = TriesOf(farm);
            Assert.True(raids > 0 && thefts > 0);
            Assert.Contains(farm.Mailbox.Letters, letter => letter.Gifts.Count > 0);
        }

        (int, int) TriesOf(Farm farm) => (server.Rules.Raids.Left(farm, server.Clock.Now), server.Rules.Thefts.Left(farm, server.Clock.Now));
    }

    [Fact]
    public void Nothing_on_a_farm_takes_longer_than_its_own_time()
    {
        var now = server.Clock.Now;
        var expected = Written(Tended(now));

        foreach (var days in new[] { 20, 9000 })
        {
            var farm = Tended(now + days * Day);
            // Waits that began days ahead must come out as if they had begun at now, since none
            // may exceed its full length.
            server.Rules.Waits.SetRight(farm, now);
            Assert.Equal(expected, Written(farm));
        }

        var good = Tended(now);
        // Setting up the farm has recorded changes; once they are cleared, an empty list shows
        // that SetRight touched nothing. A second later each wait is within its full length, so
        // nothing needs correcting.
        good.Changes.Clear();
        server.Rules.Waits.SetRight(good, now + Second);
        Assert.Equal((expected, true), (Written(good), good.Changes.IsEmpty));
    }

    /// <summary>A farm of level 20 on which everything that takes time has just begun.</summary>
    private Farm Tended(long now)
    {
        var rules = server.Rules;
        var (farm, other) = (rules.NewFarm(1, now), rules.NewFarm(2, now));
        foreach (var one in new[] { farm, other })
        {
            one.ChangePlayer(player => player.Level = 20);
            foreach (var item in new[] { Money.Coins, Money.Diamonds, Wheat, ChickenFeed })
                one.Give(item, item is Wheat or ChickenFeed ? 10 : 20_000);
            one.Buildings.Single(building => building.Sn == Dock).DoneAt = 0;
        }
        // Four buildings for different waits: a bakery that can work, a tree just planted, a
        // bakery still being built, and a tree past its growing stages for which care is asked
        // below.
        farm.Add(new Building { Id = 1, Sn = Bakery });
        farm.Add(new Building { Id = 2, Sn = AppleTree, Tree = TreeRules.Planted(AppleTree, now) });
        farm.Add(new Building { Id = 3, Sn = Bakery, DoneAt = now + ConfBuildingLimit.Get(Bakery)!.time * Second });
        farm.Add(new Building { Id = 4, Sn = AppleTree, Tree = new Tree(ConfTree.Get(AppleTree)!.GrowTime.Length, 0) });

        var pen = farm.Buildings.First(building => building.Sn == ChickenPen);
        // The entries run from top to bottom, and the order matters: the harbour is looked at
        // before Shout and AskForHelp. Bread is started twice so that a job queued behind another
        // is covered too.
        Refusal[] answers =
        [
            rules.Crops.Sow(farm, farm.Buildings.Last(building => building is { Sn: Plot, Crop: null }).Id, ConfBotany.array[0].sn, now),
            rules.Pens.Feed(farm, pen.Id, pen.Animals.IndexOf(PenRules.Hungry), now),
            rules.Production.Start(farm, 1, BreadRecipe, now),
            rules.Production.Start(farm, 1, BreadRecipe, now),
            rules.Trees.AskForCare(farm, 4, now),
            rules.Thefts.Steal(farm, other, now, out _),
            rules.Orders.Look(farm, now).Count > 0 ? rules.Orders.TurnDown(farm, 1, now) : Refusal.Impossible,
            rules.Merchant.Pass(farm, now) && rules.Harbour.Look(farm, now) ? rules.Harbour.Shout(farm, now) : Refusal.Impossible,
            rules.Harbour.AskForHelp(farm, 1, now),
            rules.Raids.Attack(other, farm, now, out _),
            rules.Raids.Left(farm, now) > 0 ? Refusal.None : Refusal.NoTries,
        ];
        // A refused move would leave its time unset, and the comparison would pass without having
        // covered it.
        Assert.All(answers, answer => Assert.Equal(Refusal.None, answer));
        return farm;
    }

    /// <summary>All that has a time, but no goods: those are a matter of luck.</summary>
    private static string Written(Farm farm) => JsonSerializer.Serialize(new
    {
        Buildings = farm.Buildings.Select(building => new { building.DoneAt, building.Crop, building.Tree, building.Animals, building.Jobs, Orders = building.Orders.Select(order => order.OpenAt) }),
        farm.Player.MerchantAt,
        farm.Harbour.Stage,
        farm.Harbour.Until,
        farm.Harbour.NextShoutAt,
        farm.Harbour.SafeUntil,
        Asked = farm.Harbour.Crates.Select(crate => crate.AskedAt),
    });

    private Farmer Arrive()
    {
        var anna = new Farmer(Line.ServerAddress.Port, line.Connect()) { Idle = Round };
        anna.LogIn("anna", "");
        return anna;
    }

    private void Round()
    {
        // The first delivery brings the client's messages to the server, the second brings the
        // answers back in the same round.
        line.Deliver();
        server.Round();
        line.Deliver();
        Thread.Sleep(1);
    }

    /// <summary>Ends the servers, and starts them again so many days later, or earlier.</summary>
    private void Restart(int days)
    {
        // Closing comes first, so the old server does not run under the new date; the next one
        // meets it at its start.
        Close();
        machine.Date = machine.Date.AddDays(days);
        (server, line) = Open();
    }

    private (GameServer, Line) Open()
    {
        var fresh = new Line(new Troubles());
        // The same database file carries the farms over, and the fixed seed gives each server the
        // same sequence of random numbers.
        return (new GameServer(fresh.Listen(), new FarmStore(Path.Combine(data, "farms.db")), this, new GameClock(machine), new FarmMap(GameData.Map), new Random(1)), fresh);
    }

    private void Close()
    {
        // The server ends before the store that it works on.
        server.Dispose();
        server.Store.Dispose();
    }
}
