/*
 * Static helpers whose parameters follow the order in which MethodRewriter leaves values on the
 * stack, so a signature and the instructions emitted for it must change together. They exchange
 * script objects and proxies, test script classes, and pass callbacks and redirected calls on to
 * their registrations.
 */
namespace BrixGame.ScriptHost;

/// <summary>What the rewritten scripts call in the place of their own instructions.</summary>
internal static class ScriptCalls
{
    public static IScriptProxy Attach(ScriptObject instance, ScriptDomain domain, CrossBindingAdaptor adaptor) => instance.Attach(domain, adaptor);

    public static IScriptProxy? ProxyOf(ScriptObject instance) => instance.HostInstance;

    /// <summary>The proxy if a script object of that class stands behind it, else none.</summary>
    public static object? As<TScript>(object? thing) where TScript : ScriptObject => thing is IScriptProxy { ScriptInstance: TScript } ? thing : null;

    /// <summary>
    /// Null passes, as with an ordinary cast; only an object with another class behind it throws.
    /// </summary>
    public static object? Cast<TScript>(object? thing) where TScript : ScriptObject =>
        thing is null ? null : As<TScript>(thing) ?? throw new InvalidCastException($"A {ScriptNames.OfClass(thing)} is no {typeof(TScript).Name}.");

    public static Delegate Convert(Delegate script, DelegateConverter converter) => converter.Convert(script);

    /// <summary>
    /// Returns nothing, so the callback below the shape stays on the stack.
    /// </summary>
    public static void Count(DelegateShape shape) => shape.CountUse();

    public static object? Redirect(object? target, RuntimeTypeHandle typeArgument, Redirection redirection) =>
        redirection.Call(Type.GetTypeFromHandle(typeArgument), new StackValue(target));

    /// <summary>
    /// For an instance method first is the target, for a static one its first argument; the frame
    /// pops second before it.
    /// </summary>
    public static object? RedirectWithObject(object? first, object? second, RuntimeTypeHandle typeArgument, Redirection redirection) =>
        redirection.Call(Type.GetTypeFromHandle(typeArgument), new StackValue(first), new StackValue(second));

    public static object? RedirectWithNumber(object? target, int number, RuntimeTypeHandle typeArgument, Redirection redirection) =>
        redirection.Call(Type.GetTypeFromHandle(typeArgument), new StackValue(target), new StackValue(null, number));

    /// <summary>
    /// The default handle becomes a null type, on which RequireTypeArgument throws.
    /// </summary>
    public static RuntimeTypeHandle NoTypeArgument() => default;
}
