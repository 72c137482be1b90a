/*
 * Attaches an editing hint to a property and looks it up by reflection, with Null as the answer
 * when there is none.
 */
using System.Reflection;

namespace BrixEngine.Implement;

/// <summary>Tells what a property of an act file holds.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class JsonFieldAttribute(JsonFieldTypes fieldType) : Attribute
{
    public JsonFieldTypes FieldTypeName => fieldType;

    public static JsonFieldTypes GetFieldFlag(object obj, string propertyName) =>
        obj.GetType().GetProperty(propertyName) is { } property ? GetFieldFlag(property) : JsonFieldTypes.Null;

    /// <summary>
    /// An override does not take over the hint of its base property; it must carry its own.
    /// </summary>
    public static JsonFieldTypes GetFieldFlag(PropertyInfo property) =>
        property.GetCustomAttribute<JsonFieldAttribute>(inherit: false)?.FieldTypeName ?? JsonFieldTypes.Null;
}
