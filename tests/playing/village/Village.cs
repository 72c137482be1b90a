using System.Text.Json.Nodes;
using BrixGame;
using Peers;
using Peers.Game;
using Peers.Game.Rules;
using Peers.Publishing;
using Stage;
using Tests.Serving;

namespace Tests.Playing;

/// <summary>The servers of a play, in its own process. The game server takes one round after every frame.</summary>
internal sealed class Village : IDisposable
{
    /// <summary>What a play calls its own player.</summary>
    public const string Me = "me";

    private readonly string data;
    private readonly string content;
    private readonly LoginTokens logins;
    private readonly PublisherServices publisher;
    private readonly ContentServer web;
    private readonly Dictionary<string, Farmer> others = [];
    private GameServer? server;
    private bool isOn = true;

    public Village(string data, string content, Errands errands)
    {
        (this.data, this.content) = (Directory.CreateDirectory(data).FullName, content);
        Line = new Line(Troubles);
        logins = LoginTokens.WithKeyIn(Path.Combine(data, "login.key"));
        publisher = new PublisherServices(logins, data);
        web = ContentServer.Start(content, 0, Faults, routes =>
        {
            new LoginService(logins).Map(routes);
            publisher.Map(routes);
        }).Result;
        publisher.WebAddress = web.Address;
        web.Fault = name =>
        {
            var fault = Faults.Next(name);
            if (fault == ContentFault.Stall)
                errands.Stall();
            return fault;
        };
    }

    /// <summary>The game server has started, and has heard nobody yet.</summary>
    public event Action? Opened;

    public Troubles Troubles { get; } = new();

    /// <summary>Counts from the next start of the game server.</summary>
    public bool ObeysDevelopers { get; set; } = true;

    public FaultPlan Faults { get; } = new();

    public Line Line { get; }

    /// <summary>The address of the configuration, content and login servers.</summary>
    public Uri Web => new(web.Address);

    public GameServer Server => server ?? throw new InvalidOperationException("the game server runs once the game has called it");

    /// <summary>None before the game has called it, and while the servers are off.</summary>
    public GameServer? RunningServer => server;

    public FarmMap Map => field ??= new FarmMap(BuiltContent.Map(content));

    /// <summary>The account with which the game has logged in, or is about to.</summary>
    private static string MyAccount => (string)JsonNode.Parse(File.ReadAllText(Path.Combine(Folders.Data, "accounts.json")))![0]!["account"]!;

    public void Round()
    {
        // The game server shares the game's tables, and must not bring them to life earlier than the game does.
        if (server is null && isOn && Line.IsUsed)
            Open();
        foreach (var other in others.Values)
            other.Update();
        Line.Deliver();
        server?.Round();
        Line.Deliver();
    }

    /// <summary>The farm of <see cref="Me"/> or of another account, which is made if there is none. What changes on it is saved and told.</summary>
    public Farm FarmOf(string who)
    {
        var account = who == Me ? MyAccount : who;
        if (Server.Store.FindPlayer(account) is null)
        {
            var farm = Server.Rules.NewFarm(Server.Store.AddPlayer(account), Server.Clock.Now);
            if (who != Me)
                farm.ChangePlayer(player => player.Name = who);
            Server.Store.Save(farm);
        }
        return Server.FarmOf(Server.Store.FindPlayer(account)!.Value)!;
    }

    /// <summary>Another player, who logs in when he is first named.</summary>
    /// <param name="pass">Lets a frame pass.</param>
    public Farmer Other(string account, Action pass)
    {
        if (others.TryGetValue(account, out var other))
            return other;

        FarmOf(account);
        others[account] = other = new Farmer(Line.ServerAddress.Port, Line.Connect()) { Idle = pass };
        other.LogIn(account, logins.Issue(account));
        return other;
    }

    public void SwitchOn()
    {
        if (!isOn)
            web.Resume().Wait();
        isOn = true;
    }

    public void SwitchOff()
    {
        isOn = false;
        web.Refuse().Wait();
        Faults.Clear();
        foreach (var other in others.Values)
            other.Dispose();
        others.Clear();
        server?.Dispose();
        server?.Store.Dispose();
        server = null;
    }

    public void Dispose() => SwitchOff();

    private void Open()
    {
        var store = new FarmStore(Path.Combine(data, "farms.db"));
        server = new GameServer(Line.Listen(), store, logins, new GameClock(), Troubles, Map, new Random(1), ObeysDevelopers);
        publisher.Connect(server);
        Opened?.Invoke();
        Opened = null;
    }
}
