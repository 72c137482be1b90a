namespace Tests.Playing;

/// <summary>One window at a time, with the machine to itself: plays measure what a player would feel.</summary>
[CollectionDefinition("plays", DisableParallelization = true)]
public sealed class PlaysCollection;
