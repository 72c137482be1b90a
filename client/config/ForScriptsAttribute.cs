namespace BrixGame;

/// <summary>Marks what downloaded scripts may use. On a type it stands for all its public and protected members but those marked <see cref="NativeOnlyAttribute"/>.</summary>
[AttributeUsage(AttributeTargets.All)]
internal sealed class ForScriptsAttribute : Attribute;
