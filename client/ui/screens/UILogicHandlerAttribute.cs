namespace BrixGame;

/// <summary>Names the template that a screen's logic is made for.</summary>
[ForScripts]
[AttributeUsage(AttributeTargets.Class, Inherited = false, AllowMultiple = true)]
public sealed class UILogicHandlerAttribute(string templateName) : Attribute
{
    public string TemplateName { get; } = templateName;
}
