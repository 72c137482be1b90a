namespace BrixGame;

/// <summary>Marks a hook, or a whole hub, that scripts cannot reach. They reach every other public hook.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Class)]
public sealed class NativeOnlyAttribute : Attribute;
