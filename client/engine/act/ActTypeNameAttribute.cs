/*
 * Ties a step's class to its ActType by reflection, and ActFile lets files name the classes that
 * carry it.
 */
using System.Reflection;

namespace BrixEngine.Implement;

/// <summary>Tells tools the kind of a step's class.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ActTypeNameAttribute(ActType type) : Attribute
{
    public ActType ActTypeName => type;

    public static ActType GetTypeFlag(object obj) => getTypeFlagByType(obj.GetType());

    /// <summary>
    /// A class without the attribute gives None.
    /// </summary>
    public static ActType getTypeFlagByType(Type type) => type.GetCustomAttribute<ActTypeNameAttribute>()?.ActTypeName ?? ActType.None;
}
