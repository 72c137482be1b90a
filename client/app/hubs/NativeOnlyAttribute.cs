namespace BrixGame;

/// <summary>Marks a hook that scripts cannot reach, in a hub that is otherwise open to them.</summary>
[AttributeUsage(AttributeTargets.Field)]
internal sealed class NativeOnlyAttribute : Attribute;
