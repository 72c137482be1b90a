using BrixGame.ScriptHost;
using BrixGame;
using Google.Protobuf;

namespace Utils;

/// <summary>
/// Who wants to hear of which message from the server. Scripts have message classes of their own, so they stand in a
/// table of their own.
/// </summary>
[ForScripts]
public static class MsgHandler
{
    private static readonly Dictionary<int, Action<object>?> _dict = [];
    private static readonly Dictionary<int, Action<object>?> scriptDict = [];
    private static readonly object?[] paramA = new object?[2];
    private static Func<object?[], object?>? parseM;

    /// <summary>Finds a static method of the loaded scripts: its class, its name and how many parameters it has.</summary>
    internal static Func<string, string, int, Func<object?[], object?>>? FindScriptMethod { get; set; }

    /// <summary>Registers a handler. One that is registered already moves to the end.</summary>
    internal static void Reg(int id, Action<object> handler) => Add(_dict, id, handler);

    internal static void UnReg(int id, Action<object> handler) => Remove(_dict, id, handler);

    /// <summary>Calls the handlers of a message in the order in which they were registered.</summary>
    internal static void Call(int id, object message) => Call(_dict, id, message);

    /// <inheritdoc cref="Reg"/>
    public static void RegScript(int id, Action<object> handler) => Add(scriptDict, id, handler);

    public static void UnRegScript(int id, Action<object> handler) => Remove(scriptDict, id, handler);

    /// <inheritdoc cref="Call(int, object)"/>
    internal static void CallScript(int id, object message) => Call(scriptDict, id, message);

    /// <summary>Has the scripts read a message, or returns null when they have never asked for its kind.</summary>
    internal static object? ParseScriptMesage(int id, byte[] buffer, int offset, int length)
    {
        if (!scriptDict.ContainsKey(id))
            return null;

        parseM ??= FindScriptMethod?.Invoke("BrixGame.Message.MsgParser", "Parse", 2)
            ?? throw new InvalidOperationException("no scripts are loaded");
        paramA[0] = id;
        paramA[1] = new CodedInputStream(buffer, offset, length);
        return parseM(paramA);
    }

    private static void Add(Dictionary<int, Action<object>?> table, int id, Action<object> handler) =>
        table[id] = (Action<object>)Delegate.Combine(Delegate.Remove(table.GetValueOrDefault(id), handler), handler);

    // The empty entry stays: from then on the scripts keep being asked to read messages of this kind.
    private static void Remove(Dictionary<int, Action<object>?> table, int id, Action<object> handler)
    {
        if (table.TryGetValue(id, out Action<object>? handlers))
            table[id] = (Action<object>?)Delegate.Remove(handlers, handler);
    }

    private static void Call(Dictionary<int, Action<object>?> table, int id, object message)
    {
        if (!table.TryGetValue(id, out Action<object>? handlers))
            return;

        foreach (Action<object> handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler(message);
            }
            catch (Exception e)
            {
                D.error("a handler of message {0} failed, {1}: {2}", id, ScriptNames.OfHandler(handler), e);
            }
        }
    }
}
