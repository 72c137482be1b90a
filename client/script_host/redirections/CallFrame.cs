namespace BrixGame.ScriptHost;

/// <summary>A script's call of a redirected method: its target first, then its arguments, which are taken off from the end.</summary>
public ref struct CallFrame(ReadOnlySpan<StackValue> stack, Type? typeArgument)
{
    private ReadOnlySpan<StackValue> stack = stack;

    /// <summary>The class of the scripts or of the client for which a generic method is called.</summary>
    /// <exception cref="EntryPointNotFoundException">The method has not exactly one.</exception>
    public readonly Type RequireTypeArgument() => typeArgument ?? throw new EntryPointNotFoundException("the redirected method must have one type argument");

    public object? PopObject() => Pop().Reference;

    public int PopInt() => Pop().Number;

    /// <summary>The object on which the method is called; for a script object, its proxy.</summary>
    public object? PopTarget() => ScriptObject.ForHost(PopObject());

    private StackValue Pop()
    {
        var top = stack[^1];
        stack = stack[..^1];
        return top;
    }
}
