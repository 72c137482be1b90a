namespace Tests.Stage;

/// <summary>The stage is one for the whole process: its tests run one after the other.</summary>
[CollectionDefinition("stage", DisableParallelization = true)]
public sealed class StageCollection;
