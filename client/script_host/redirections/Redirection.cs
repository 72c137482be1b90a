using System.Reflection;

namespace BrixGame.ScriptHost;

/// <summary>What runs in the place of a method of the client whenever scripts call that.</summary>
public sealed class Redirection(MethodInfo method, Redirection.Function function) : Registration
{
    /// <summary>Takes the call's arguments off the frame, and answers its result: none if the method has none.</summary>
    public delegate object? Function(ref CallFrame frame);

    public override string ToString() => $"redirection {method.DeclaringType!.Name}.{method.Name}";

    /// <summary>Answers the result as the scripts' code holds it: a script widget as its proxy.</summary>
    internal object? Call(Type? typeArgument, params ReadOnlySpan<StackValue> stack)
    {
        CountUse();
        var frame = new CallFrame(stack, typeArgument);
        return ScriptObject.ForHost(function(ref frame));
    }
}
