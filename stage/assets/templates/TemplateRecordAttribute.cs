namespace Stage;

/// <summary>Marks a plain class whose members are template values, so that components can hold records and lists of them.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class TemplateRecordAttribute : Attribute;
