namespace BrixGame.ScriptHost;

/// <summary>A list of parameters, with or without a result, with which scripts may hand a callback to the client.</summary>
/// <param name="type">The <c>Action</c> or <c>Func</c> that has them.</param>
internal sealed class DelegateShape(Type type) : Registration
{
    public Type Type => type;

    public override string ToString() => $"shape {ScriptNames.OfType(type)}";
}
