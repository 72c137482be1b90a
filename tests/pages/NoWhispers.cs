using Tests.Playing;

namespace Tests.Pages;

/// <summary>A farm whose private messages the server has forgotten.</summary>
internal sealed class NoWhispers : IPreparedFarm
{
    public void Prepare(Peers.Game.Rules.Farm farm, Village village) => farm.ChangePage(farm.Mailbox, static box => box.Whispers.Clear());
}
