namespace BrixGame;

/// <summary>Marks what downloaded scripts may use. On a class it stands for all public members but those marked <see cref="NativeOnlyAttribute"/>.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Method)]
internal sealed class ForScriptsAttribute : Attribute;
