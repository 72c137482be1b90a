using System.Linq.Expressions;
using System.Reflection;

namespace Stage;

/// <summary>One value of a component or record, read and written without reflection after the first use.</summary>
public sealed class TemplateMember
{
    private readonly MemberInfo member;
    private Func<object, object?>? get;
    private Action<object, object?>? set;

    internal TemplateMember(MemberInfo member)
    {
        this.member = member;
        Name = member.Name;
        Type = member is FieldInfo field ? field.FieldType : ((PropertyInfo)member).PropertyType;
        IsMain = member.IsDefined(typeof(TemplateMainAttribute));
        IsPlain = Type == typeof(string) || Type.IsValueType && !Type.IsDefined(typeof(TemplateRecordAttribute), false);
    }

    public string Name { get; }

    public Type Type { get; }

    /// <summary>Whether it takes the plain value of a component's short form.</summary>
    public bool IsMain { get; }

    /// <summary>Whether a copy may take the value as it is: numbers, texts, vectors and the like.</summary>
    internal bool IsPlain { get; }

    public object? Get(object owner) => (get ??= CompileGet())(owner);

    public void Set(object owner, object? value) => (set ??= CompileSet())(owner, value);

    private Func<object, object?> CompileGet()
    {
        var owner = Expression.Parameter(typeof(object));
        return Expression.Lambda<Func<object, object?>>(Expression.Convert(Access(owner), typeof(object)), owner).Compile();
    }

    private Action<object, object?> CompileSet()
    {
        var owner = Expression.Parameter(typeof(object));
        var value = Expression.Parameter(typeof(object));
        return Expression.Lambda<Action<object, object?>>(Expression.Assign(Access(owner), Expression.Convert(value, Type)), owner, value).Compile();
    }

    private MemberExpression Access(ParameterExpression owner)
    {
        var type = member.DeclaringType!;
        // A boxed structure has to be changed in its box, not in a copy.
        return Expression.MakeMemberAccess(type.IsValueType ? Expression.Unbox(owner, type) : Expression.Convert(owner, type), member);
    }
}
