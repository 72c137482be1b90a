namespace Tessel;

/// <summary>The state that runs beside all others: its transitions lead out of any of them.</summary>
public sealed class AnyState : State;
