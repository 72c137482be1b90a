/*
 * Decides whether scripts may use a member of the client or of a library, and what to advise if
 * not. CodeRules calls Permits for members that are already resolved and accessible, and Advice
 * for refused ones. Members of the client need the mark ForScripts on themselves or on a class
 * around them, while library members are looked up in the three tables here, by namespace, type or
 * single name. The tables are fixed and nothing else is kept between calls.
 */
using System.Globalization;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using Google.Protobuf;
using Stage;

namespace BrixGame.ScriptHost;

/// <summary>What scripts may use: of the client what is marked for them, all messages, and of stage and base library what stands here.</summary>
internal static class ScriptBindings
{
    /// <summary>
    /// Names are compared whole: "System.Collections" does not open
    /// "System.Collections.Concurrent".
    /// </summary>
    private static readonly HashSet<string?> namespaces =
    [
        "System.Collections", "System.Collections.Generic", "System.Collections.ObjectModel", "System.Linq",
        "System.Numerics",
    ];

    /// <summary>Types of which every public member is open. Enumerations, delegates, tuples and exceptions are so without being named.</summary>
    private static readonly HashSet<Type> types =
    [
        typeof(StageObject), typeof(SceneObject), typeof(Component), typeof(Behaviour), typeof(Transform), typeof(RectTransform),
        typeof(Scene), typeof(Scenes), typeof(Routine), typeof(Wait), typeof(Time), typeof(Screen), typeof(Input), typeof(LayerDef), typeof(Preferences),
        typeof(Camera), typeof(Renderer), typeof(SpriteRenderer), typeof(Sprite), typeof(Animator), typeof(ParticleSystem), typeof(TextAsset),
        typeof(Color), typeof(Color32), typeof(Rect), typeof(Bounds), typeof(Rotations), typeof(Vectors), typeof(Curve),
        typeof(Ray), typeof(RayHit), typeof(Physics), typeof(Collider), typeof(BoxCollider),
        typeof(Canvas), typeof(CanvasGroup), typeof(CanvasScaler), typeof(Graphic), typeof(Image), typeof(Text), typeof(Layout), typeof(LayoutElement),
        typeof(ScrollRect), typeof(PointerEvent), typeof(GraphicsFacts),

        typeof(object), typeof(ValueType), typeof(Enum), typeof(Nullable<>), typeof(Array), typeof(Span<>), typeof(ReadOnlySpan<>), typeof(MemoryExtensions),
        typeof(Index), typeof(Range), typeof(HashCode), typeof(IDisposable), typeof(IEquatable<>), typeof(IComparable<>), typeof(Lazy<>),
        typeof(bool), typeof(char), typeof(byte), typeof(short), typeof(ushort), typeof(int), typeof(uint), typeof(long), typeof(ulong), typeof(float), typeof(double),
        typeof(string), typeof(StringBuilder), typeof(StringComparer), typeof(CultureInfo), typeof(FormattableString), typeof(Convert),
        typeof(Math), typeof(MathF), typeof(Random), typeof(TimeSpan), typeof(DateTime), typeof(DateTimeOffset),
        typeof(CodedInputStream), typeof(ByteString),

        // The compiler calls these by itself.
        typeof(DefaultInterpolatedStringHandler), typeof(StringBuilder.AppendInterpolatedStringHandler), typeof(FormattableStringFactory),
        typeof(CollectionsMarshal), typeof(ITuple),
    ];

    /// <summary>Of these types a few members are open; most of them the compiler calls by itself.</summary>
    private static readonly Dictionary<Type, string[]> members = new()
    {
        [typeof(Device)] = ["get_" + nameof(Device.Graphics)],
        [typeof(Type)] = [nameof(Type.GetTypeFromHandle), "op_Equality", "op_Inequality"],
        [typeof(Delegate)] = [nameof(Delegate.Combine), nameof(Delegate.Remove), "op_Equality", "op_Inequality"],
        [typeof(Interlocked)] = [nameof(Interlocked.CompareExchange)],
        [typeof(Environment)] = ["get_" + nameof(Environment.CurrentManagedThreadId)],
        [typeof(RuntimeHelpers)] = ["InitializeArray", "CreateSpan", "GetSubArray", "EnsureSufficientExecutionStack"],
    };

    /// <param name="isInCompilersHelper">It is used in the code that the compiler adds for spans and collections.</param>
    public static bool Permits(MemberInfo member, bool isInCompilersHelper)
    {
        var type = member.DeclaringType!;
        // Delegates come before the test of the assembly, so those of the client need no mark.
        // They can be made and invoked, while BeginInvoke and the like stay closed.
        if (type.IsSubclassOf(typeof(MulticastDelegate)))
            return member.Name is ".ctor" or "Invoke";
        if (type.Assembly == typeof(ScriptDomain).Assembly)
            return IsMarked(member);
        // CreateInstance<T>() is open; the overloads that take a Type or a name are not.
        if (type == typeof(Activator))
            return member is MethodInfo { IsGenericMethod: true };
        // Both reach raw memory, so they are open only to the helper code that the compiler writes
        // for spans and collections.
        if (type == typeof(Unsafe) || type == typeof(MemoryMarshal))
            return isInCompilersHelper;

        // The table of members goes by name alone, so an entry opens all overloads. A property has
        // to be listed as its accessor: "get_Graphics" opens reading and leaves a setter closed.
        return type.Assembly == typeof(msg.IMessageBase).Assembly
            || IsListed(type)
            || (members.TryGetValue(type, out var names) && names.Contains(member.Name));
    }

    /// <summary>What a developer can do about a member that is not permitted.</summary>
    public static string Advice(MemberInfo member)
    {
        var type = member.DeclaringType!;
        if (type.Assembly != typeof(ScriptDomain).Assembly)
            return $"do without it, or list its type in {nameof(ScriptBindings)}";
        // A class that bears the name of a configuration table is opened in the schema, so an
        // attribute is not suggested for it.
        return ConfTables.All.Any(table => table.Name == type.Name)
            ? "open it with \"scripts\" in tables.schema"
            : "mark it or its class [ForScripts]";
    }

    /// <summary>
    /// The last test climbs outwards, so a type nested in a listed one is open as well, for example
    /// StringBuilder.ChunkEnumerator.
    /// </summary>
    private static bool IsListed(Type type) =>
        types.Contains(type) || namespaces.Contains(type.Namespace) || type.IsAssignableTo(typeof(ITuple)) || type.IsAssignableTo(typeof(Exception))
        || type == typeof(ValueTuple) || (type.DeclaringType is { } outer && IsListed(outer));

    private static bool IsMarked(MemberInfo member)
    {
        // Attributes are written on the property or event and not on its accessors, so they are
        // looked for there.
        var written = AsWritten(member);
        // This comes first so that NativeOnly on a member closes it even if its class is marked
        // ForScripts.
        if (written.IsDefined(typeof(NativeOnlyAttribute), inherit: false))
            return false;

        // Goes from the member to its class and on to the classes around that; one mark on the way
        // is enough.
        for (MemberInfo? holder = written; holder is not null; holder = holder.DeclaringType)
        {
            if (holder.IsDefined(typeof(ForScriptsAttribute), inherit: false))
                return true;
        }

        // An override is as open as what it overrides.
        return member is MethodInfo method && method.GetBaseDefinition() is var first && first != method && Permits(first, isInCompilersHelper: false);
    }

    /// <summary>The property or event of which a method is a part; any other member itself.</summary>
    private static MemberInfo AsWritten(MemberInfo member)
    {
        const BindingFlags Declared = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

        // Constructors, fields and ordinary methods carry their own attributes and come back
        // unchanged.
        if (member is not MethodInfo { IsSpecialName: true })
            return member;

        // Cuts the prefix off: "get_Count" gives "Count" and "add_Changed" gives "Changed". An
        // operator such as "op_Equality" gives "Equality"; if no property or event has that name,
        // the method itself is returned.
        var name = member.Name[(member.Name.IndexOf('_') + 1)..];
        return member.DeclaringType!.GetMember(name, MemberTypes.Property | MemberTypes.Event, Declared) is [var whole, ..] ? whole : member;
    }
}
