using System.Globalization;
using System.Net;
using System.Text.Json;
using BrixGame.Net;
using Google.Protobuf;
using Microsoft.Data.Sqlite;
using msg;
using Peers.Game.Answers;
using Peers.Game.Neighbours;
using Peers.Game.Rules;
using Stage;

namespace Peers.Game;

/// <summary>
/// Keeps the farms and answers what their players ask. All of it happens on one thread, in rounds: hear everybody, save
/// what has changed, and only then let the answers go, so that nothing that a player has read can be lost.
/// </summary>
public sealed class GameServer : IDisposable
{
    private const int RoundMilliseconds = 5;
    private const long SecondMilliseconds = 1000;
    private const double NapMilliseconds = 60_000;
    private const int MostFarms = 2000, MostPlayers = 2000, MostStrangers = 500;
    private const uint PauseMilliseconds = 5 * 60_000;

    private readonly ArqDgramSocket socket;
    private readonly ArqSessionManager sessions = new(listen: true);
    private readonly Doorman doorman = new();
    private readonly Requests requests = new();
    private readonly Dictionary<ArqSession, Visitor> visitors = [];
    private readonly Dictionary<long, Visitor> players = [];

    /// <summary>Visitors who are not logged in, in the order in which they came.</summary>
    private readonly List<Visitor> strangers = [];

    /// <summary>Farms in memory, those of players who are away included. There is never a second copy of one.</summary>
    private readonly Dictionary<long, Farm> farms = [];
    private readonly HashSet<Farm> touched = [];
    private readonly HashSet<int> unanswered = [];
    private readonly HashSet<long> unreadable = [];
    private readonly Notices notices;
    private readonly PassingTime passing;
    private long nextSecond;
    private double slept;

    public GameServer(ArqDgramSocket socket, FarmStore store, ILoginCheck logins, GameClock clock, FarmMap map, Random dice, bool developers = false)
    {
        (Store, Logins, Clock, slept) = (store, logins, clock, clock.Slept);
        Rules = new FarmRules(map, dice, store.NextBuildingId);
        Neighbours = new Neighbourhood(store, Rules, map, dice, clock.Now);
        Records = new Records(Rules, clock);
        notices = new Notices(Rules, Records);
        passing = new PassingTime(this);
        _ = new LoginAnswers(this, requests);
        _ = new PlayerAnswers(this, requests);
        _ = new BuildingAnswers(this, requests);
        _ = new LandAnswers(this, requests);
        _ = new CropAnswers(this, requests);
        _ = new DepotAnswers(this, requests);
        _ = new WorkshopAnswers(this, requests);
        _ = new PenAnswers(this, requests);
        _ = new TreeAnswers(this, requests);
        _ = new OrderAnswers(this, requests);
        _ = new ShopAnswers(this, requests);
        _ = new MailAnswers(this, requests);
        _ = new AchievementAnswers(this, requests);
        _ = new FriendAnswers(this, requests);
        _ = new VisitAnswers(this, requests);
        _ = new HarbourAnswers(this, requests);
        _ = new RaidAnswers(this, requests);
        _ = new TheftAnswers(this, requests);
        _ = new RankAnswers(this, requests);
        Talk = new TalkAnswers(this, requests);
        Accounts = new AccountAnswers(this, requests);
        _ = new DeveloperAnswers(this, requests, developers);

        sessions.EndpointFilter = (_, place) => players.Count < MostPlayers && doorman.MayEnter(place);
        sessions.EventSessionAccepted += (_, session) => Welcome(session);
        sessions.EventSessionRemoved += (_, session) => Leave(session);
        this.socket = socket;
        sessions.Attach(socket);
    }

    public FarmStore Store { get; }
    public ILoginCheck Logins { get; }
    public GameClock Clock { get; }
    public FarmRules Rules { get; }
    public Records Records { get; }
    public Neighbourhood Neighbours { get; }
    public TalkAnswers Talk { get; }

    public AccountAnswers Accounts { get; }

    /// <summary>Where the publisher's services are reached, with a "/" behind it.</summary>
    public string WebAddress { get; set; } = "";

    public IEnumerable<Visitor> Online => players.Values;

    public IPEndPoint Address => socket.LocalEndPoint!;

    /// <summary>Serves until it is told to stop.</summary>
    public void Run(CancellationToken stop)
    {
        while (!stop.IsCancellationRequested)
        {
            Round();
            Thread.Sleep(RoundMilliseconds);
        }

        // Their farms go on from this moment at the next start.
        foreach (Visitor player in players.Values.ToArray())
            Forget(player);
        Store.Commit();
    }

    public void Round()
    {
        sessions.Update();
        if (ArqUtils.TickSinceStartup64() >= nextSecond)
            EverySecond();
        Store.Commit();
        foreach (Visitor visitor in visitors.Values)
            visitor.SendAnswers();
    }

    public void Dispose() => socket.Dispose();

    /// <summary>Runs something between two rounds' questions. May be called from any thread.</summary>
    public void Post(Action action) => sessions.Post(action);

    /// <summary>Does something on an account's farm that its player has not asked for; answers whether it is done.</summary>
    public bool Attend(string account, string what, Action<Farm> action)
    {
        bool isDone = false;
        if (Store.FindPlayer(account) is { } player && FarmOf(player) is { } farm)
        {
            Attempt(null, what, () =>
            {
                action(farm);
                isDone = true;
            });
        }
        return isDone;
    }

    /// <summary>The player with this id, if online.</summary>
    public Visitor? VisitorOf(long player) => players.GetValueOrDefault(player);

    /// <summary>Who has that farm on the screen: its owner at home, and the guests.</summary>
    public IEnumerable<Visitor> Onlookers(Farm farm) => players.Values.Where(visitor => (visitor.Host ?? visitor.Farm?.Id) == farm.Id);

    /// <summary>Anybody's farm, for the answer to one request: what changes on it is saved, and its owner told. Null also for one that cannot be read.</summary>
    public Farm? FarmOf(long player)
    {
        if (!farms.TryGetValue(player, out Farm? farm))
        {
            if ((farm = Load(player)) is null)
                return null;
            Rules.Modernise(farm);
            Neighbours.Modernise(farm);
            Rules.Waits.SetRight(farm, Clock.Now);
            Save(farm);
            farm.Player.WebAddress = WebAddress;
            farms.Add(player, farm);
        }
        touched.Add(farm);
        return farm;
    }

    /// <summary>Brings a player to the own farm, a new one if there is none; answers false when it cannot be read.</summary>
    public bool Open(Visitor visitor, string account)
    {
        if (Store.FindPlayer(account) is null)
            Save(Rules.NewFarm(Store.AddPlayer(account), Clock.Now));

        visitor.Farm = FarmOf(Store.FindPlayer(account)!.Value);
        if (visitor.Farm is null)
            return false;

        strangers.Remove(visitor);
        players[visitor.Farm.Id] = visitor;

        // Who plays may look away for a while: a phone call must not end the visit.
        visitor.Session.Arq.Configure = ArqSessionConfigure.Fast with { HeartbeatTimeout = PauseMilliseconds };
        return true;
    }

    /// <summary>Ends a player's visit; the connection stays.</summary>
    public void Forget(Visitor visitor)
    {
        if (visitor.Farm is { } farm && VisitorOf(farm.Id) == visitor)
        {
            players.Remove(farm.Id);
            farm.ChangePlayer(player => player.SeenAt = Clock.Now);
            Save(farm);
            strangers.Add(visitor);
        }
        visitor.Farm = null;
        visitor.Session.Arq.Configure = ArqSessionConfigure.Fast;
    }

    /// <summary>Ends a visit and the connection. The player reads why: the reason is the number of a text.</summary>
    public void SendAway(Visitor visitor, int text)
    {
        Forget(visitor);
        visitor.Tell(new SCHumanKick { Reason = text.ToString(CultureInfo.InvariantCulture) });
        visitor.IsLeaving = true;
    }

    /// <summary>Gives a player the farm of a newcomer.</summary>
    public void StartAgain(Farm farm)
    {
        Store.Clear(farm.Id);
        farms.Remove(farm.Id);
        Save(Rules.NewFarm(farm.Id, Clock.Now));
    }

    private void EverySecond()
    {
        nextSecond = ArqUtils.TickSinceStartup64() + SecondMilliseconds;
        if (Clock.Slept > slept + NapMilliseconds)
            WakePlayers();
        slept = Clock.Slept;
        foreach (Visitor player in players.Values)
            Attempt(player, "The passing of time", () => passing.Tell(player, player.Farm!));

        if (farms.Count > MostFarms)
        {
            foreach (long player in farms.Keys.Where(player => VisitorOf(player) is null).ToArray())
                farms.Remove(player);
        }
    }

    /// <summary>Their clocks stood still while the machine slept: whoever logs in anew is shown what has grown.</summary>
    private void WakePlayers()
    {
        foreach (Visitor player in players.Values.ToArray())
        {
            Forget(player);
            player.Tell(new SCRelogin());
        }
    }

    private void Welcome(ArqSession session)
    {
        var visitor = new Visitor(session);
        visitors.Add(session, visitor);
        session.Arq.EventPacketReceived += _ => Hear(visitor);
        session.Rcp.Rcp.OnlySends = true;
        strangers.Add(visitor);
        if (!doorman.Enter(session.RemoteEndpoint))
            session.Close();

        // A login takes a moment: whoever has stood longest without one makes room.
        while (strangers.Count > MostStrangers)
        {
            strangers[0].Session.Close();
            strangers.RemoveAt(0);
        }
    }

    private void Leave(ArqSession session)
    {
        if (!visitors.Remove(session, out Visitor? visitor))
            return;

        Forget(visitor);
        strangers.Remove(visitor);
        doorman.Leave(session.RemoteEndpoint);
    }

    private void Hear(Visitor visitor)
    {
        if (!visitor.Receive())
        {
            ShutOut(visitor, "sends more than any request has");
            return;
        }

        while (!visitor.Session.IsClosed && visitor.Received.TryTake(out int id, out ArraySegment<byte> body))
        {
            if (!visitor.MayAsk())
                ShutOut(visitor, "asks too much");
            else
                Answer(visitor, id, body);
        }
    }

    private void Answer(Visitor visitor, int id, ArraySegment<byte> body)
    {
        if (Parse(visitor, id, body) is not { } request)
            return;

        Attempt(visitor, $"{request.GetType().Name} ({id})", () =>
        {
            if (!requests.Answer(visitor, request) && unanswered.Add(id))
                Log.Warn($"{request.GetType().Name} ({id}) is not answered yet");
        });
    }

    /// <summary>Does something for a player. If it fails, nothing of it remains.</summary>
    private void Attempt(Visitor? visitor, string what, Action action)
    {
        try
        {
            action();
            TellOfChanges(visitor);
        }
        catch (Exception e) when (e is not SqliteException)
        {
            Log.Error($"{what} failed: {e}");
            Undo(visitor);
        }
        SaveChanges();
    }

    /// <summary>The farms may be half changed; what was saved is whole.</summary>
    private void Undo(Visitor? visitor)
    {
        if (visitor?.Farm is { } own)
            touched.Add(own);
        foreach (Farm broken in touched.ToArray())
        {
            farms.Remove(broken.Id);
            if (VisitorOf(broken.Id) is { } online)
                online.Farm = FarmOf(broken.Id);
        }
        touched.Clear();
    }

    private void TellOfChanges(Visitor? visitor)
    {
        if (visitor?.Farm is { } own)
            touched.Add(own);
        foreach (Farm farm in touched)
        {
            if (!farm.Changes.IsEmpty && VisitorOf(farm.Id) is { } owner)
                notices.Tell(owner, farm);
        }
    }

    private void SaveChanges()
    {
        foreach (Farm farm in touched)
        {
            if (!farm.Changes.IsEmpty)
                Save(farm);
        }
        touched.Clear();
    }

    private IMessageBase? Parse(Visitor visitor, int id, ArraySegment<byte> body)
    {
        try
        {
            if (MsgParser.Parse(id, body.AsSpan()) is { } request)
                return request;

            Fault(visitor, $"sent message {id}, which does not exist");
        }
        catch (Exception e) when (e is NotSupportedException or InvalidProtocolBufferException)
        {
            Fault(visitor, $"sent {body.Count} bytes that are no message {id}");
        }
        return null;
    }

    private Farm? Load(long player)
    {
        try
        {
            return Store.HasPlayer(player) ? Store.Load(player) : null;
        }
        catch (JsonException e)
        {
            if (unreadable.Add(player))
                Log.Error($"The farm of player {player} cannot be read: {e.Message}");
            return null;
        }
    }

    private void Save(Farm farm)
    {
        Store.Save(farm);
        farm.Changes.Clear();
    }

    private void Fault(Visitor visitor, string what)
    {
        if (visitor.MayFail())
            Log.Warn($"{visitor.Session.RemoteEndpoint} {what}");
        else
            ShutOut(visitor, "is not understood");
    }

    private void ShutOut(Visitor visitor, string why)
    {
        Log.Warn($"{visitor.Session.RemoteEndpoint} {why} and is shut out");
        doorman.ShutOut(visitor.Session.RemoteEndpoint);
        visitor.Session.Close();
    }
}
