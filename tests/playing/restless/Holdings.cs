using System.Reflection;
using BrixGame;
using BrixGame.ScriptHost;
using Stage;

namespace Tests.Playing;

/// <summary>All that the game keeps alive at one moment: what can be reached from the static fields of stage, client and scripts.</summary>
internal sealed class Holdings
{
    private const BindingFlags Own = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly Dictionary<Type, FieldInfo[]> fieldsOf = [];

    /// <summary>Each thing with the one that holds it; the static fields hold the first ones.</summary>
    private readonly Dictionary<object, object?> holders = new(ReferenceEqualityComparer.Instance);

    private readonly Queue<object> unopened = [];
    private readonly HashSet<Assembly> game;

    public Holdings()
    {
        game = [typeof(SceneObject).Assembly, typeof(Main).Assembly, typeof(msg.DItem).Assembly, Main.Inst!.AppDomain!.Types[0].Assembly];
        foreach (var field in StaticFields())
        {
            holders[field] = null;
            Find(field.GetValue(null), field);
        }

        while (unopened.TryDequeue(out var thing))
            Open(thing, thing);
    }

    public IEnumerable<object> Things => holders.Keys.Where(static thing => thing is not FieldInfo);

    /// <summary>The handlers in hubs, timers and tables of messages: those between which and their static field stand only lists.</summary>
    public IEnumerable<string> Listeners =>
        from handler in Things.OfType<Delegate>()
        where handler is { HasSingleTarget: true, Target: not ScriptCallable, Method.DeclaringType: not null } && IsListed(handler)
        select NameOf(handler);

    /// <summary>The shortest chain by which a thing is held.</summary>
    public string ChainTo(object thing) => holders[thing] is { } holder ? $"{ChainTo(holder)} > {NameOf(thing)}" : NameOf(thing);

    private static string NameOf(object thing) => thing switch
    {
        FieldInfo field => $"{field.DeclaringType!.Name}.{field.Name}",
        Delegate handler => $"{handler.Method.DeclaringType}.{handler.Method.Name}()",
        _ => thing.GetType().Name,
    };

    private static bool IsList(object thing) => thing is Array or Delegate || thing.GetType().Namespace?.StartsWith("System.Collections", StringComparison.Ordinal) == true;

    private static IEnumerable<Type> WithBases(Type type) => type.BaseType is { } parent ? WithBases(parent).Prepend(type) : [type];

    private static FieldInfo[] FieldsOf(Type type)
    {
        if (!fieldsOf.TryGetValue(type, out var fields))
            fieldsOf[type] = fields = [.. WithBases(type).SelectMany(static one => one.GetFields(Own | BindingFlags.Instance)).Where(static field => CanHold(field.FieldType))];
        return fields;
    }

    private static bool CanHold(Type type) => !type.IsPrimitive && !type.IsPointer && !type.IsFunctionPointer && type != typeof(string) && (!type.IsValueType || FieldsOf(type).Length > 0);

    /// <summary>The compiler's own classes keep one delegate for each lambda that has ever run.</summary>
    private IEnumerable<FieldInfo> StaticFields() =>
        from type in game.SelectMany(static assembly => assembly.GetTypes()).SelectMany(WithBases).Distinct()
        where game.Contains(type.Assembly) && !type.ContainsGenericParameters && !type.Name.StartsWith('<')
        from field in type.GetFields(Own | BindingFlags.Static)
        where !field.IsLiteral && CanHold(field.FieldType)
        select field;

    /// <summary>The play, the servers, the libraries and the runtime's insides are not the game's.</summary>
    private bool IsOfInterest(object thing) => IsList(thing) || game.Contains(thing.GetType().Assembly);

    private bool IsListed(object thing) => holders[thing] is { } holder && (holder is FieldInfo || ((IsList(holder) || holder is ScriptCallable or TimeFunc) && IsListed(holder)));

    private void Find(object? thing, object holder)
    {
        if (thing is ValueType)
            Open(thing, holder);
        else if (thing is not null && IsOfInterest(thing) && holders.TryAdd(thing, holder))
            unopened.Enqueue(thing);
    }

    private void Open(object thing, object holder)
    {
        IEnumerable<object?> contents = thing switch
        {
            Delegate { HasSingleTarget: true } handler => [handler.Target],
            Delegate handlers => handlers.GetInvocationList(),
            Array array => CanHold(array.GetType().GetElementType()!) ? array.Cast<object?>() : [],
            _ => FieldsOf(thing.GetType()).Select(field => field.GetValue(thing)),
        };
        foreach (var content in contents)
            Find(content, holder);
    }
}
