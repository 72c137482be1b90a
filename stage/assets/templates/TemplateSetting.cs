namespace Stage;

/// <summary>A member and what the template puts there.</summary>
internal readonly record struct TemplateSetting(TemplateMember Member, TemplateValue Value);
