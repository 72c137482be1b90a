/*
 * Carries out the lines of a play that act on the game's servers or speak for other players.
 * Several commands only set something on the session's village, and none of them puts it back
 * afterwards. Requests go two ways: the player's own over the game's connection, those of others
 * through what the village hands out for their name. Where a command needs time to pass, it lets
 * frames run through the session.
 */
using System.Globalization;
using msg;
using Peers.Game;
using Tests.Serving;

namespace Tests.Playing;

/// <summary>What happens on the servers, on the way there, and by the hands of other players.</summary>
internal sealed class VillageCommands(PlaySession session)
{
    /// <summary>Seconds in which a request is answered on a good line.</summary>
    private const float RoundTrip = 0.2f;

    private readonly Village village = session.Village;

    [Command(1)]
    public void Servers(PlayLine line)
    {
        if (line.Words[0] == "on")
            village.SwitchOn();
        else
            village.SwitchOff();
    }

    /// <summary>Lets the content and configuration servers fail on the next answers for files of that name.</summary>
    [Command(2, 3)]
    public void Fault(PlayLine line) =>
        village.Faults.Add(line.Words[0], Enum.Parse<ContentFault>(line.Words[1]), line.Words.Length > 2 ? (int)line.Value(2) : int.MaxValue);

    [Command(1, 2)]
    public void Village(PlayLine line)
    {
        var troubles = village.Troubles;
        // Words are joined and split again at the slash, so "kick/3" and "kick 3" both become
        // ["kick", "3"]. The whole list must match, so a missing or surplus part ends in the fault
        // below.
        switch (string.Join('/', line.Words).Split('/'))
        {
            case ["relogin"]:
                foreach (var player in Online())
                {
                    village.Server.Forget(player);
                    player.Tell(new SCRelogin());
                }
                break;
            case ["kick", var text]:
                // With nobody online the loop below would do nothing and the line would pass, so
                // it first waits for somebody to send away. A relogin does not wait.
                session.WaitFor(line, () => Online().Count > 0, static () => "nobody is there");
                foreach (var player in Online())
                    village.Server.SendAway(player, Number(text));
                break;
            case ["refusal", var text]:
                village.Refusal = Number(text);
                break;
            case ["silence", var isSilent]:
                troubles.Silent = bool.Parse(isSilent);
                break;
            case ["developers", var areObeyed]:
                village.ObeysDevelopers = bool.Parse(areObeyed);
                break;
            case ["luck", var isGood]:
                // The word tells of good luck but the dice know bad luck, so "luck/false" makes
                // them unlucky.
                village.Dice.AreUnlucky = !bool.Parse(isGood);
                break;
            case ["loss", var percent]:
                troubles.LossPercent = Number(percent);
                break;
            case ["doubles", var percent]:
                troubles.DoublePercent = Number(percent);
                break;
            case ["delay", var milliseconds]:
                troubles.DelayMilliseconds = Number(milliseconds);
                break;
            case ["lag", var milliseconds]:
                // Lag is kept in seconds, unlike the delay above: 250 becomes 0.25.
                village.Line.Lag = Number(milliseconds) / 1000.0;
                break;
            default:
                throw line.Fault("the village knows no such trouble");
        }
    }

    [Command(2)]
    public void Give(PlayLine line)
    {
        var item = (int)line.Value(0);
        if (BrixGame.ConfItem.Get(item) is null)
            throw line.Fault($"there is no item {item}");
        // The amount may be negative. Unlike As, this does not wait for the answer.
        BrixGame.Functions.Net.Send.SafeInvoke(new CSGmAddItem { Id = item, Num = (int)line.SignedValue(1) });
    }

    [Command(1, CommandAttribute.Any)]
    public void Prepare(PlayLine line) => FarmSettings.Apply(line, 1, village.FarmOf(line.Words[0]), village);

    /// <summary>Lets a player send a request, and waits as long as its answer takes.</summary>
    [Command(2, CommandAttribute.Any)]
    public void As(PlayLine line)
    {
        var request = WrittenMessage.Read(line, 1, village);
        // The bare name Village would mean the method above, so the class needs its namespace in
        // front.
        if (line.Words[0] == Playing.Village.Me)
            BrixGame.Functions.Net.Send.SafeInvoke(request);
        else
            village.Other(line.Words[0], () => session.Frame()).Tell(request);
        session.Wait(RoundTrip);
    }

    /// <summary>Waits until another player has been told a message of a kind since he logged in.</summary>
    [Command(2)]
    public void Hears(PlayLine line)
    {
        var (other, kind) = (village.Other(line.Words[0], () => session.Frame()), WrittenMessage.TypeOf(line, 1));
        session.WaitFor(line, () => other.Has(kind), static () => "nothing of the kind has come");
    }

    private static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    /// <summary>
    /// A copy, so that loops over it do not depend on the server's own list while they send players
    /// away. It is empty when no server runs.
    /// </summary>
    private List<Visitor> Online() => [.. village.RunningServer?.Online ?? []];
}
