namespace BrixGame;

/// <summary>What the console calls a command, in place of its class's name.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ClientGmDisplayNameAttribute(string name) : Attribute
{
    public string Name => name;
}
