using Mono.Cecil;

namespace BrixGame.ScriptHost;

/// <summary>What the checker has found, each with its place as the scripts' writer knows it.</summary>
internal sealed class Breaches
{
    private readonly SortedSet<string> all = new(StringComparer.Ordinal);

    public IReadOnlyCollection<string> All => all;

    /// <summary>A type as one would write it, without namespaces.</summary>
    public static string Name(TypeReference type) => type switch
    {
        GenericInstanceType generic => $"{Name(generic.ElementType)}<{string.Join(", ", generic.GenericArguments.Select(Name))}>",
        { IsGenericParameter: false, DeclaringType: { } outer } => $"{Name(outer)}.{type.Name.Split('`')[0]}",
        _ => type.Name.Split('`')[0],
    };

    /// <summary>A member of somebody else, with its class.</summary>
    public static string Name(MemberReference member) => $"{Name(member.DeclaringType)}.{Plain(member.Name)}";

    public void Add(IMemberDefinition place, string wrong, string advice) => all.Add($"{Place(place)}: {wrong}, {advice}");

    // Lambdas and iterators are moved into classes and methods of the compiler, whose names begin with "<Method>".
    private static string Place(IMemberDefinition place)
    {
        var (owner, member) = place is TypeDefinition type ? (type, "") : (place.DeclaringType, Plain(place.Name));
        for (; owner is { Name: ['<', ..], DeclaringType: { } outer }; owner = outer)
        {
            if (Plain(owner.Name) is { Length: > 0 } iterator)
                member = iterator;
        }

        return member.Length > 0 ? $"{Name(owner)}.{member}" : Name(owner);
    }

    private static string Plain(string name) => name switch
    {
        ['<', ..] => name[..name.IndexOf('>')].TrimStart('<', '.'),
        ['g' or 's', 'e', 't', '_', .. var property] => property,
        _ => name.TrimStart('.'),
    };
}
