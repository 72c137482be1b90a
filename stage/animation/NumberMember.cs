using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;

namespace Stage;

/// <summary>A number of a component, reached by name without reflection after the first use: a number itself, a switch, or one part of a colour or vector.</summary>
internal sealed class NumberMember
{
    private static readonly ConcurrentDictionary<(Type, string), NumberMember?> known = new();

    private NumberMember(Expression access, ParameterExpression owner, string? part)
    {
        var value = Expression.Parameter(typeof(float));
        var number = part is null ? access : Expression.PropertyOrField(access, part);
        Get = Expression.Lambda<Func<object, float>>(ToFloat(number), owner).Compile();
        var changed = part is null ? FromFloat(value, access.Type) : WithPart(access, part, value);
        Set = Expression.Lambda<Action<object, float>>(Expression.Assign(access, changed), owner, value).Compile();
    }

    public Func<object, float> Get { get; }

    public Action<object, float> Set { get; }

    /// <summary>The member of the name, with a part of it after a dot ("Alpha", "Color.A"); null when the class has no such number.</summary>
    public static NumberMember? Find(Type type, string name) => known.GetOrAdd((type, name), static key => Make(key.Item1, key.Item2));

    private static NumberMember? Make(Type type, string name)
    {
        var dot = name.IndexOf('.');
        var (first, part) = dot < 0 ? (name, null) : (name[..dot], name[(dot + 1)..]);
        if (TemplateMembers.Of(type).Find(first) is null)
            return null;
        var owner = Expression.Parameter(typeof(object));
        var access = Expression.PropertyOrField(Expression.Convert(owner, type), first);
        var isNumber = access.Type.IsPrimitive && access.Type != typeof(char);
        if (part is null ? !isNumber : access.Type.GetMember(part) is not [PropertyInfo or FieldInfo])
            return null;
        return new NumberMember(access, owner, part);
    }

    private static Expression ToFloat(Expression number) => number.Type == typeof(bool)
        ? Expression.Condition(number, Expression.Constant(1f), Expression.Constant(0f))
        : Expression.Convert(number, typeof(float));

    private static Expression FromFloat(Expression value, Type type) => type == typeof(bool)
        ? Expression.GreaterThanOrEqual(value, Expression.Constant(0.5f))
        : Expression.Convert(value, type);

    /// <summary>Colours and vectors are built anew from their parts, in the order of their constructor.</summary>
    private static NewExpression WithPart(Expression whole, string part, Expression value)
    {
        string[] parts = whole.Type == typeof(Color) ? ["R", "G", "B", "A"] : [.. whole.Type.GetFields(BindingFlags.Instance | BindingFlags.Public).Select(f => f.Name)];
        var constructor = whole.Type.GetConstructor([.. parts.Select(_ => typeof(float))])!;
        return Expression.New(constructor, parts.Select(p => p == part ? value : Expression.PropertyOrField(whole, p)));
    }
}
