/*
 * Runs the real server as a process of its own and talks to it through Farmer clients, to see what
 * it withstands. Each test starts a server on the test's data, and those that need players log
 * them in with Arrive. A Farmer receives only while it is updated, which Ask and Await do while
 * they wait. What a player was told is then compared with what the server still knows or still
 * answers.
 */
using msg;
using Peers.Game;

namespace Tests.Serving;

/// <summary>What the server has to bear: crowds, a bad network, hostile clients and its own end.</summary>
public sealed class EnduranceTests : ServedTest
{
    [Fact]
    public void Nobody_comes_in_with_a_false_token()
    {
        using PeerProcess server = PeerProcess.Start(data);
        using var farmer = new Farmer(server.GamePort);
        string token = PeerProcess.TokenFor("cleo", data);

        // A real token, but cleo's: it must not open another account. All the refusals come on one
        // connection, which still has to serve the right login afterwards.
        Assert.NotEqual(0, farmer.Ask<SCLoginResult>(new CSLogin { Account = "dan", Token = token }).ResultCode);
        Assert.NotEqual(0, farmer.Ask<SCLoginResult>(new CSLogin { Account = "cleo", Token = token[..^2] + "AA" }).ResultCode);
        Assert.NotEqual(0, farmer.Ask<SCLoginResult>(new CSLogin { Account = "cleo", Token = "" }).ResultCode);
        farmer.LogIn("cleo", token);

        using Farmer elsewhere = Arrive(server, "cleo");
        // The second login of an account sends the first one away, and both see the same human id.
        farmer.Await<SCHumanKick>();
        Assert.Equal(farmer.HumanId, elsewhere.HumanId);
    }

    [Fact]
    public void Nothing_that_was_acknowledged_is_lost_when_the_server_is_killed()
    {
        // Holds for each player the last name the server confirmed. It outlives the rounds, while
        // the servers do not.
        var names = new Dictionary<string, string>();
        for (int round = 0; round < 3; round++)
        {
            using PeerProcess server = PeerProcess.Start(data);
            Farmer[] farmers = [.. Enumerable.Range(0, 5).Select(i => Arrive(server, $"player{i}"))];
            // In the first round nothing is noted yet and the name is compared with itself. From
            // the second on it has to be the last one confirmed before the kill.
            for (int i = 0; i < farmers.Length; i++)
                Assert.Equal(names.GetValueOrDefault($"player{i}", farmers[i].Farm.HumanInfo!.Name), farmers[i].Farm.HumanInfo!.Name);

            // The last wish of every player is still underway when the server dies.
            for (int wish = 0; wish < 6; wish++)
            {
                for (int i = 0; i < farmers.Length; i++)
                {
                    string name = $"r{round}w{wish}p{i}";
                    Assert.True(farmers[i].Ask<SCModHumanName>(new CSModHumanName { Name = name }).Result);
                    // Noted only after the answer has come, as only an acknowledged change has to
                    // survive.
                    names[$"player{i}"] = name;
                }
            }
            server.Kill();
            foreach (Farmer farmer in farmers)
                farmer.Dispose();
        }
    }

    [Fact]
    public void The_servers_end_when_they_are_asked_to()
    {
        using PeerProcess server = PeerProcess.Start(data);
        Assert.Equal(0, server.Terminate());
    }

    [Fact]
    public void Two_hundred_players_on_a_bad_network_all_get_their_own_answers()
    {
        using PeerProcess server = PeerProcess.Start(data, speed: 6000);
        using var crowd = new Crowd(players: 200, server.GamePort, new Troubles { LossPercent = 5 }, data);

        crowd.Play(days: 1);
        // Measured after a first day, so that starting up and letting in 200 players do not count.
        // The three days that follow may add at most 50 million bytes.
        long before = server.WorkingSet;
        crowd.Play(days: 3);

        Assert.InRange(server.WorkingSet, 0, before + 50_000_000);
    }

    [Theory]
    [InlineData("garbage")]
    [InlineData("oversized frames")]
    [InlineData("a flood of requests")]
    [InlineData("many conversations")]
    public void A_hostile_client_hurts_only_itself(string attack)
    {
        using PeerProcess server = PeerProcess.Start(data);
        using Farmer neighbour = Arrive(server, "eve");
        using Farmer attacker = Arrive(server, "mallory");
        // A fixed seed, so that the garbage is the same in every run.
        var dice = new Random(4);
        var junk = new byte[60_000];

        for (int i = 0; i < 40; i++)
        {
            // At most 40 times 100 blows, fewer if the session is closed on the way. The updates
            // between the rounds keep both connections going.
            for (int j = 0; j < 100 && !attacker.Session.IsClosed; j++)
                Attack();
            attacker.Update();
            neighbour.Update();
        }

        Assert.True(neighbour.Ask<SCModHumanName>(new CSModHumanName { Name = "Eve" }).Result);

        void Attack()
        {
            switch (attack)
            {
                case "garbage":
                    dice.NextBytes(junk);
                    // Sends 1 to 99 bytes, as the upper bound of Next is not included.
                    attacker.Session.Arq.Send(junk, 0, dice.Next(1, 100));
                    break;
                case "oversized frames":
                    junk.AsSpan(0, 4).Fill(0xFF);
                    attacker.Session.Arq.Send(junk);
                    break;
                case "a flood of requests":
                    attacker.Tell(new CSInitData());
                    break;
                default:
                    // Each call opens one more session from the same socket to the same server, up
                    // to 4,000 in all.
                    attacker.Session.SessionManager.CreateSession(attacker.Socket, attacker.Session.RemoteEndpoint).Arq.Send([0, 0, 131, 0]);
                    break;
            }
        }
    }
}
