namespace Tests.Core;

/// <summary>Tests that use the game's global state: hubs, modules, game state. They run alone.</summary>
[CollectionDefinition(Name, DisableParallelization = true)]
public sealed class GlobalsCollection
{
    public const string Name = "Globals";
}
