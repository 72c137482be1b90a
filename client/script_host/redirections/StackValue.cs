namespace BrixGame.ScriptHost;

/// <summary>An argument of a redirected call. A number has a place of its own, so that it is not boxed.</summary>
public readonly record struct StackValue(object? Reference, int Number = 0);
