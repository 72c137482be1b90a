namespace BrixGame.ScriptHost;

/// <summary>Keeps the script class that a marked field was written with, now that its type is that of the proxy.</summary>
[AttributeUsage(AttributeTargets.Field)]
internal sealed class ScriptClassAttribute(Type written) : Attribute
{
    public Type Written => written;
}
