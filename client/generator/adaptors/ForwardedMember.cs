using Microsoft.CodeAnalysis;

namespace Generator.Adaptors;

/// <summary>A virtual method of the client that a proxy passes on to the script method of its name.</summary>
internal sealed class ForwardedMember(IMethodSymbol method, string arguments)
{
    private const string UsualArguments = "param1";

    private static readonly SymbolDisplayFormat typeFormat =
        SymbolDisplayFormat.FullyQualifiedFormat.AddMiscellaneousOptions(SymbolDisplayMiscellaneousOptions.IncludeNullableReferenceTypeModifier);

    public string Name => method.Name;

    /// <summary>How many parameters it has.</summary>
    public int Count => method.Parameters.Length;

    /// <summary>The name of the proxy's array in which its arguments travel.</summary>
    public string Arguments => arguments;

    /// <param name="entry">"Name/count", and behind a space the name of the array unless it is the usual one.</param>
    public static ForwardedMember? Find(INamedTypeSymbol hostBase, string entry)
    {
        var words = entry.Split('/', ' ');
        for (var type = hostBase; type is not null; type = type.BaseType)
        {
            foreach (var method in type.GetMembers(words[0]).OfType<IMethodSymbol>())
            {
                if ((method.IsVirtual || method.IsOverride) && method.Parameters.Length == int.Parse(words[1]))
                    return new ForwardedMember(method, words.Length > 2 ? words[2] : UsualArguments);
            }
        }

        return null;
    }

    /// <summary>The override with its three fields.</summary>
    /// <param name="key">What the fields are named after.</param>
    public string Write(string key)
    {
        var access = method.DeclaredAccessibility == Accessibility.Public ? "public" : "protected";
        var result = method.ReturnType.ToDisplayString(typeFormat);
        var parameters = string.Join(", ", method.Parameters.Select(static parameter => $"{parameter.Type.ToDisplayString(typeFormat)} {parameter.Name}"));
        var own = $"base.{Name}({string.Join(", ", method.Parameters.Select(static parameter => parameter.Name))})";
        var fill = string.Concat(method.Parameters.Select((parameter, slot) => $"            {arguments}[{slot}] = {parameter.Name};\n"));

        return $$"""

                    private MethodInvoker? m{{key}};
                    private bool m{{key}}Got, is{{key}}Invoking;

                    {{access}} override {{result}} {{Name}}({{parameters}})
                    {
                        if (!m{{key}}Got && instance is not null)
                            (m{{key}}, m{{key}}Got) = (domain!.GetMethod(instance.GetType(), "{{Name}}", {{Count}}), true);

                        if (m{{key}} is null || is{{key}}Invoking)
                        {
                            {{(method.ReturnsVoid ? $"{own};\n                return;" : $"return {own};")}}
                        }

                        is{{key}}Invoking = true;
            {{fill}}            try
                        {
                            {{Answer($"domain!.Invoke(m{key}, instance!{(Count > 0 ? ", " + arguments : "")})", result)}};
                        }
                        finally
                        {
                            {{(Count > 0 ? $"Array.Clear({arguments});" : "")}}
                            is{{key}}Invoking = false;
                        }
                    }

            """;
    }

    /// <summary>A value or a text must be what it should be; an object of another class counts as none.</summary>
    private string Answer(string call, string result)
    {
        if (method.ReturnsVoid)
            return call;

        return method.ReturnType is { IsValueType: true } or { SpecialType: SpecialType.System_String }
            ? $"return ({result}){call}!"
            : $"return {call} as {result.TrimEnd('?')}";
    }
}
