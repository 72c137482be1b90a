namespace Stage;

/// <summary>Marks a public member that is no value of a template and is not copied to clones.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class NoTemplateAttribute : Attribute;
