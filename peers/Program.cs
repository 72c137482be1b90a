/*
 * Runs the game server and the web server in one process until a signal, or the end of standard
 * input if asked for, cancels the shared stop token. Serve takes the data folder, loads tables and
 * map, mends key and account list, and only then opens the servers. Wrong arguments end with 2,
 * database and file errors with 1, an orderly stop with 0.
 */
using System.Net;
using System.Runtime.InteropServices;
using BrixGame;
using BrixGame.Net;
using Microsoft.Data.Sqlite;
using Peers;
using Peers.Game;
using Peers.Game.Rules;
using Peers.Publishing;

if (PeerOptions.Parse(args) is not { } options)
{
    Console.Error.WriteLine(PeerOptions.Usage);
    return 2;
}

using var stop = new CancellationTokenSource();
using PosixSignalRegistration terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
using PosixSignalRegistration interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
using PosixSignalRegistration hangup = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Stop);
// A background thread, so that a read still waiting for input does not keep the process alive.
if (options.EndsWithInput)
    new Thread(WaitForEndOfInput) { IsBackground = true }.Start();

try
{
    await Serve();
    return 0;
}
catch (SqliteException e)
{
    // Answers leave only after their round is saved, so nothing that a player has read is lost.
    Console.Error.WriteLine($"{DataFolder.FarmsIn(options.Data)}: {FarmStore.Explain(e, options.Data)}");
    return 1;
}
catch (Exception e) when (e is IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}

async Task Serve()
{
    // Comes first, so that a second process fails here before it touches the farms; being disposed
    // last, it holds the folder until the store is closed.
    using var data = new DataFolder(options.Data);
    SQLiteLoad.LoadAll(options.Tables != "" ? File.ReadAllBytes(options.Tables) : BuiltContent.Tables(options.Content));
    var map = new FarmMap(options.Map != "" ? File.ReadAllText(options.Map) : BuiltContent.Map(options.Content));
    string farms = DataFolder.FarmsIn(options.Data);
    // Must be looked up before WithKeyIn makes a missing key and the store opens its file, or a
    // loss could no longer be told from a first start. A farms file of zero bytes counts as none.
    bool hasKey = File.Exists(data.LoginKey), hasFarms = new FileInfo(farms) is { Exists: true, Length: > 0 };
    if (!hasFarms && (hasKey || File.Exists(options.Accounts)))
        Console.Error.WriteLine($"{farms} was missing or empty: you begin with a new farm. If you have a copy of the old file, end the game and put it there.");
    bool isKeyLost = !hasKey && hasFarms;
    LoginTokens logins = LoginTokens.WithKeyIn(data.LoginKey);
    using var store = new FarmStore(farms);
    if (isKeyLost)
        Console.Error.WriteLine($"{data.LoginKey} was missing, and has been made anew: your farms open as before. Only recovery keys and account links from before need the old file: put it back if you have it.");
    if (options.Accounts != "" && new KeptAccounts(options.Accounts, logins).Mend(store))
        Console.Error.WriteLine($"{options.Accounts} did not name your farms, and has been written anew: they open as before. To begin anew instead, remove the folder {options.Data}.");
    var socket = new ArqAsyncDgramSocket(new IPEndPoint(IPAddress.Loopback, options.GamePort));
    using var game = new GameServer(socket, store, logins, new GameClock { Speed = options.Speed }, map, Random.Shared, options.DevelopersAllowed);

    var publisher = new PublisherServices(logins, options.Data);
    await using ContentServer web = await ContentServer.Start(options.Content, options.ContentPort, routes =>
    {
        new LoginService(logins).Map(routes);
        publisher.Map(routes);
    });
    // Known only once the web server has started, since port 0 lets the system choose.
    publisher.WebAddress = web.Address;
    publisher.Connect(game);

    // For those who let the system choose the ports.
    Console.WriteLine($"game {game.Address.Port}");
    Console.WriteLine($"web {web.Address}");
    Console.WriteLine("ready");
    game.Run(stop.Token);
}

void WaitForEndOfInput()
{
    // Read answers -1 at the end of input; whatever is typed before that is dropped.
    while (Console.In.Read() >= 0) { }
    stop.Cancel();
}

void Stop(PosixSignalContext signal)
{
    // The process ends by itself, once everything is saved.
    signal.Cancel = true;
    stop.Cancel();
}
