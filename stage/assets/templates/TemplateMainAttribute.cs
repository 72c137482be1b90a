namespace Stage;

/// <summary>Marks the member that a template means when it gives a component a plain value: <c>"Text": "Harvest"</c>.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class TemplateMainAttribute : Attribute;
