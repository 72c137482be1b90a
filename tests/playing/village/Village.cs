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
internal sealed class Village : ILoginCheck, IDisposable
{
    /// <summary>What a play calls its own player.</summary>
    public const string Me = "me";

    private readonly string data;
    private readonly string content;
    private readonly LoginTokens logins;
    private readonly PublisherServices publisher;
    private readonly TroubledWeb troubledWeb;
    private readonly Dictionary<string, Farmer> others = [];
    private GameServer? server;
    private ContentServer? web;

    public Village(string data, string content, Errands errands)
    {
        (this.data, this.content) = (Directory.CreateDirectory(data).FullName, content);
        Line = new Line(Troubles);
        logins = LoginTokens.WithKeyIn(Path.Combine(data, "login.key"));
        publisher = new PublisherServices(logins, data);
        troubledWeb = new TroubledWeb(name =>
        {
            var fault = Faults.Next(name);
            if (fault == ContentFault.Stall)
                errands.Stall();
            return fault;
        });
        web = StartWeb(port: 0);
        Web = new Uri(web.Address);
        publisher.WebAddress = web.Address;
    }

    /// <summary>The game server has started, and has heard nobody yet.</summary>
    public event Action? Opened;

    public Troubles Troubles { get; } = new();

    public Dice Dice { get; private set; } = new();

    /// <summary>Counts from the next start of the game server.</summary>
    public bool ObeysDevelopers { get; set; } = true;

    /// <summary>The number of the text with which every login is refused; 0 refuses none.</summary>
    public int Refusal { get; set; }

    public FaultPlan Faults { get; } = new();

    public Line Line { get; }

    /// <summary>The address of the configuration, content and login servers.</summary>
    public Uri Web { get; }

    public GameServer Server => server ?? throw new InvalidOperationException("the game server runs once the game has called it");

    /// <summary>None before the game has called it, and while the servers are off.</summary>
    public GameServer? RunningServer => server;

    public FarmMap Map => field ??= new FarmMap(BuiltContent.Map(content));

    /// <summary>The account with which the game has logged in, or is about to.</summary>
    private static string MyAccount => (string)JsonNode.Parse(File.ReadAllText(Path.Combine(Folders.Data, "accounts.json")))![0]!["account"]!;

    public void Round()
    {
        // The game server shares the game's tables, and must not bring them to life earlier than the game does.
        if (server is null && web is not null && Line.IsUsed)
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

    /// <summary>Another player, who logs in when he is first named, and again when he has lost the line.</summary>
    /// <param name="pass">Lets a frame pass.</param>
    public Farmer Other(string account, Action pass)
    {
        if (others.TryGetValue(account, out var other) && !other.Session.IsClosed)
            return other;

        other?.Dispose();
        FarmOf(account);
        others[account] = other = new Farmer(Line.ServerAddress.Port, Line.Connect()) { Idle = pass };
        other.LogIn(account, logins.Issue(account));
        return other;
    }

    public int RefusalOf(string account, string token) => Refusal != 0 ? Refusal : logins.RefusalOf(account, token);

    public void SwitchOn() => web ??= StartWeb(Web.Port);

    public void SwitchOff()
    {
        web?.DisposeAsync().AsTask().Wait();
        web = null;
        Faults.Clear();
        foreach (var other in others.Values)
            other.Dispose();
        others.Clear();
        server?.Dispose();
        server?.Store.Dispose();
        server = null;
    }

    public void Dispose() => SwitchOff();

    private ContentServer StartWeb(int port) => ContentServer.Start(content, port, routes =>
    {
        troubledWeb.Enter(routes);
        new LoginService(logins).Map(routes);
        publisher.Map(routes);
    }).Result;

    private void Open()
    {
        var store = new FarmStore(Path.Combine(data, "farms.db"));
        Dice = new Dice();
        server = new GameServer(Line.Listen(), store, this, new GameClock(), Map, Dice, ObeysDevelopers);
        publisher.Connect(server);
        Opened?.Invoke();
        Opened = null;
    }
}
