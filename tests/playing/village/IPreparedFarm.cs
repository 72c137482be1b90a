using Peers.Game.Rules;

namespace Tests.Playing;

/// <summary>What a farm is to have before a play begins with it. The setting <c>farm=NAME</c> finds it by its class name.</summary>
internal interface IPreparedFarm
{
    void Prepare(Farm farm, Village village);
}
