namespace BrixGame;

/// <summary>Marks what downloaded scripts may use of a row class.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Method)]
internal sealed class ForScriptsAttribute : Attribute;
