/*
 * Compiles a getter and a setter for one instance field or property on construction; both take the
 * owner as an object and pass the value boxed.
 */
using System.Linq.Expressions;
using System.Reflection;

namespace Stage;

/// <summary>One value of a component, read and written without reflection after the first use.</summary>
public sealed class TemplateMember
{
    internal TemplateMember(MemberInfo member)
    {
        Name = member.Name;
        Type = member is FieldInfo field ? field.FieldType : ((PropertyInfo)member).PropertyType;

        var owner = Expression.Parameter(typeof(object));
        var value = Expression.Parameter(typeof(object));
        var access = Expression.MakeMemberAccess(Expression.Convert(owner, member.DeclaringType!), member);
        Get = Expression.Lambda<Func<object, object?>>(Expression.Convert(access, typeof(object)), owner).Compile();
        // The conversion only casts or unboxes: a boxed int for a float member throws, as does
        // null for an int. A member that cannot be written already fails here, in the constructor.
        Set = Expression.Lambda<Action<object, object?>>(Expression.Assign(access, Expression.Convert(value, Type)), owner, value).Compile();
    }

    public string Name { get; }

    public Type Type { get; }

    public Func<object, object?> Get { get; }

    public Action<object, object?> Set { get; }
}
