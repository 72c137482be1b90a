namespace Stage;

/// <summary>One component of a template's object with its values.</summary>
internal readonly record struct TemplateComponent(Type Type, TemplateSetting[] Settings);
