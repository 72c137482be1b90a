namespace BrixGame;

/// <summary>Marks what scripts cannot reach in a class that is otherwise open to them.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Method)]
internal sealed class NativeOnlyAttribute : Attribute;
