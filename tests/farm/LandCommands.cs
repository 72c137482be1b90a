using msg;
using Tests.Playing;

namespace Tests.FarmWorld;

internal sealed class LandCommands(PlaySession session)
{
    /// <summary>Buys every piece of land, one after the other; the farm must be sound after each.</summary>
    [Command(0)]
    public void OpenLand(PlayLine line)
    {
        var village = session.Village;
        foreach (var piece in village.Map.Land)
        {
            BrixGame.Functions.Net.Send.SafeInvoke(new CSMapUnlock { Rect = new DRectangle { X = piece.X, Y = piece.Y } });
            session.WaitFor(line, () => village.FarmOf(Village.Me).Player.Opened.Contains(piece.Index), () => $"the piece at {piece.X},{piece.Y} stays closed", 2);
            session.Wait(0.3f);
            if (new FarmInspection(village).Ground().FirstOrDefault() is { } fault)
                throw line.Fault(fault);
        }
    }
}
