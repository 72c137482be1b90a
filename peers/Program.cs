using System.Net;
using System.Runtime.InteropServices;
using BrixGame;
using Peers;
using Peers.Game;
using Peers.Game.Rules;

if (PeerOptions.Parse(args) is not { } options)
{
    Console.Error.WriteLine(PeerOptions.Usage);
    return 2;
}

using var stop = new CancellationTokenSource();
using PosixSignalRegistration terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
using PosixSignalRegistration interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
using PosixSignalRegistration hangup = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Stop);
if (options.EndsWithInput)
    new Thread(WaitForEndOfInput) { IsBackground = true }.Start();

Directory.CreateDirectory(options.Data);
SQLiteLoad.LoadAll(options.Tables != "" ? File.ReadAllBytes(options.Tables) : BuiltContent.Tables(options.Content));
var map = new FarmMap(options.Map != "" ? File.ReadAllText(options.Map) : BuiltContent.Map(options.Content));
LoginTokens logins = LoginTokens.WithKeyIn(Path.Combine(options.Data, "login.key"));
using var store = new FarmStore(Path.Combine(options.Data, "farms.db"));
using var game = new GameServer(new IPEndPoint(IPAddress.Loopback, options.GamePort), store, logins, new GameClock { Speed = options.Speed }, new Troubles(), map, options.DevelopersAllowed);

var faults = new FaultPlan();
await using ContentServer web = await ContentServer.Start(options.Content, options.ContentPort, faults, routes =>
{
    new LoginService(logins).Map(routes);
    if (options.FaultsAllowed)
    {
        faults.Map(routes);
        new TroubleDesk(game).Map(routes);
    }
});

// For those who let the system choose the ports.
Console.WriteLine($"game {game.Address.Port}");
Console.WriteLine($"web {web.Address}");
Console.WriteLine("ready");
game.Run(stop.Token);
return 0;

void WaitForEndOfInput()
{
    while (Console.In.Read() >= 0) { }
    stop.Cancel();
}

void Stop(PosixSignalContext signal)
{
    // The process ends by itself, once everything is saved.
    signal.Cancel = true;
    stop.Cancel();
}
