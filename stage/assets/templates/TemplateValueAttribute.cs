namespace Stage;

/// <summary>Marks a field or property that is not public and yet gets its value from the template.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class TemplateValueAttribute : Attribute;
