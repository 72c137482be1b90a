using System.Collections.Concurrent;
using System.Reflection;

namespace Stage;

/// <summary>
/// The members of a class that templates set and clones copy: public fields, public properties with getter and setter, and what
/// is marked <see cref="TemplateValueAttribute"/>; not what is marked <see cref="NoTemplateAttribute"/>.
/// </summary>
public sealed class TemplateMembers
{
    private static readonly ConcurrentDictionary<Type, TemplateMembers> known = new();

    private TemplateMembers(Type type)
    {
        var members = new List<TemplateMember>();
        var names = new HashSet<string>();
        // From the class up to its bases, so that an override hides what it replaces; then bases first.
        for (var at = type; at is not null && at != typeof(object) && at != typeof(StageObject); at = at.BaseType)
        {
            var own = new List<TemplateMember>();
            const BindingFlags declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            foreach (var member in at.GetMembers(declared))
                if (IsValue(member) && names.Add(member.Name))
                    own.Add(new TemplateMember(member));
            members.InsertRange(0, own);
        }
        All = [.. members];
        Main = members.FindLast(static m => m.IsMain);
    }

    public TemplateMember[] All { get; }

    /// <summary>The member that a plain value in place of the record means.</summary>
    public TemplateMember? Main { get; }

    public static TemplateMembers Of(Type type) => known.GetOrAdd(type, static t => new TemplateMembers(t));

    public TemplateMember? Find(string name) => Array.Find(All, m => m.Name == name);

    private static bool IsValue(MemberInfo member)
    {
        if (member.IsDefined(typeof(NoTemplateAttribute)) || IsHandler(member))
            return false;
        var marked = member.IsDefined(typeof(TemplateValueAttribute));
        return member switch
        {
            FieldInfo field => !field.IsInitOnly && (field.IsPublic || marked),
            PropertyInfo property => property.CanRead && property.CanWrite && property.GetIndexParameters().Length == 0
                && (marked || (property.GetMethod!.IsPublic && property.SetMethod!.IsPublic)),
            _ => false,
        };
    }

    private static bool IsHandler(MemberInfo member) =>
        typeof(Delegate).IsAssignableFrom((member as FieldInfo)?.FieldType ?? (member as PropertyInfo)?.PropertyType);
}
