namespace Tests.Wire;

/// <summary>Tests that measure: nothing else may run beside them.</summary>
[CollectionDefinition("measured", DisableParallelization = true)]
public sealed class MeasuredCollection;
