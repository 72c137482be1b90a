using System.Globalization;
using System.Numerics;
using BrixEngine;
using BrixEngine.Implement;
using BrixGame;
using msg;
using Peers.Game.Rules;
using Stage;
using Tests.Playing;
using Utils;

namespace Tests.Harbour;

/// <summary>What the plays of harbour and raids need beside a finger.</summary>
internal sealed class HarbourCommands(PlaySession session)
{
    private static readonly Vector3 Berths = new(27.2f, -18.9f, 0);

    private readonly List<int> traffic = [];
    private int? usualInstances;
    private bool isListening;

    /// <summary>Turns the view to the harbour.</summary>
    [Command(0)]
    public void Seaward(PlayLine line)
    {
        var view = SceneStaticData.HeroTran!;
        view.Position = Berths with { Z = view.Position.Z };
        session.Frame();
    }

    /// <summary>Walks to somebody's farm, and waits until the clouds have parted, or for the given seconds.</summary>
    [Command(1, 2)]
    public void Visit(PlayLine line)
    {
        BrixGame.Events.Game.VisitNeighborHome.SafeInvoke(session.Village.FarmOf(line.Words[0]).Id, (int)EVisitType.VisitFriend);
        session.Wait(line.Value(1, 2.6f));
    }

    /// <summary>Gives the player all that somebody's ship still wants, and one more.</summary>
    [Command(1)]
    public void Cargo(PlayLine line)
    {
        foreach (var crate in session.Village.FarmOf(line.Words[0]).Harbour.Crates.Where(static crate => !crate.IsFull))
            BrixGame.Functions.Net.Send.SafeInvoke(new CSGmAddItem { Id = crate.Wanted.Item, Num = crate.Wanted.Amount + 1 });
        session.Wait(0.3f);
    }

    /// <summary>The present stage of the player's ship ends in so many seconds.</summary>
    [Command(1)]
    public void Tide(PlayLine line)
    {
        var farm = session.Village.FarmOf(Village.Me);
        farm.ChangePage(farm.Harbour, harbour => harbour.Until = session.Village.Server.Clock.Now + (long)(line.Value(0) * 1000));
    }

    /// <summary>Closes a screen as the game may at any moment, whatever its buttons allow.</summary>
    [Command(1)]
    public void Dismiss(PlayLine line)
    {
        BrixGame.Functions.UI.HideUI(line.Words[0]);
        session.Frame();
    }

    /// <summary>With "held", no template gets a new instance until the line with "free".</summary>
    [Command(1)]
    public void Loads(PlayLine line)
    {
        var resources = (ProjectResource)BrixRootCore.ResMgr;
        usualInstances ??= resources.MaximalInstantiationPerFrame;
        resources.MaximalInstantiationPerFrame = line.Words[0] == "held" ? 0 : usualInstances.Value;
    }

    /// <summary>Waits until so many stacks of cargo stand on the ship's deck.</summary>
    [Command(1)]
    public void Deck(PlayLine line)
    {
        session.WaitFor(line, () => Stacks() == line.Value(0), () => $"there are {Stacks()}", seconds: 2);

        static int? Stacks() => ScenePlace.Find("0710-chuanbo")?.GetAllInChildren<Transform>()
            .Count(static bone => bone.Name.StartsWith("cargo-", StringComparison.Ordinal) && bone.LocalScale.X > 0.99f);
    }

    /// <summary>Takes all points out of the pig's paths.</summary>
    [Command(0)]
    public void Pathless(PlayLine line)
    {
        foreach (var flight in Enum.GetValues<PLAY_TYPE>().Select(static type => ConfPigAttackPath.Get((int)type)).OfType<ConfPigAttackPath>())
            typeof(ConfPigAttackPath).GetField(nameof(flight.movePath))!.SetValue(flight, Array.Empty<float>());
        session.Frame();
    }

    /// <summary>Somebody's farm is as if nobody had raided it, or from it, today.</summary>
    [Command(1)]
    public void Forgive(PlayLine line)
    {
        var farm = session.Village.FarmOf(line.Words[0]);
        farm.ChangePage(farm.Harbour, static harbour => (harbour.SafeUntil, harbour.StonesDay) = (0, 0));
        farm.ChangePage(farm.Dragon, static dragon => dragon.Flights = 0);
        foreach (var plot in farm.Buildings.Where(static plot => plot.Theft is not null))
            farm.Change(plot, static visited => visited.Theft = null);
    }

    /// <summary>Waits until the main screen shows the server's coins, and the player knows of the server's goods.</summary>
    [Command(0)]
    public void Agrees(PlayLine line)
    {
        session.WaitFor(line, () => Shown() == Kept(), () => $"the player sees {Shown()}, the server has {Kept()}", seconds: 8);

        string Shown() => Describe(ScenePlace.Find("UI-Main/Coins/Text")?.Get<Text>()?.Content, GameUtil.GetItemCount);

        string Kept()
        {
            var farm = session.Village.FarmOf(Village.Me);
            return Describe(farm.Count(Money.Coins).ToString("N0", CultureInfo.InvariantCulture), farm.Count);
        }

        string Describe(string? coins, Func<int, int> count) => $"{coins} coins, " + string.Join(' ',
            from item in ConfItem.array
            where session.Village.Server.Rules.Depots.DepotOf(item.sn) is not null && count(item.sn) > 0
            select $"{item.sn}={count(item.sn)}");
    }

    /// <summary>The messages of the dragon that have gone and come since the last such line, by their ids.</summary>
    [Command(0, CommandAttribute.Any)]
    public void Traffic(PlayLine line)
    {
        if (!isListening)
        {
            isListening = true;
            BrixGame.Functions.Net.Send += Note;
            MsgHandler.Reg(MsgDef.SCBuildStealMatch, Note);
            MsgHandler.Reg(MsgDef.SCBuildSteal, Note);
        }

        if (string.Join(' ', traffic) != string.Join(' ', line.Words))
            throw line.Fault($"it was {string.Join(' ', traffic)}");
        traffic.Clear();
    }

    private void Note(object message)
    {
        if ((int)((IMessageBase)message).MessageID is var id and >= MsgDef.CSBuildStealMatch and <= MsgDef.SCBuildSteal)
            traffic.Add(id);
    }
}
