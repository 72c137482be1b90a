namespace BrixGame;

/// <summary>Names the component that a widget's object, or something below it, must have. The content is checked for it.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class WrapsAttribute(Type component) : Attribute
{
    public Type Component { get; } = component;
}
