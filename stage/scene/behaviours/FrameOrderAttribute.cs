namespace Stage;

/// <summary>Behaviours with a lower order are updated first. Without the attribute the order is 0.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class FrameOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}
