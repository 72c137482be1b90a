using System.Text.RegularExpressions;

namespace Builder;

/// <summary>What is wrong with the content. A single error keeps everything from being shipped; warnings tell what is still missing.</summary>
public sealed partial class Problems
{
    /// <summary>By file and line: the tenth comes after the second.</summary>
    private static readonly Comparer<string> byPlace = Comparer<string>.Create(static (a, b) => string.CompareOrdinal(Padded(a), Padded(b)));

    private readonly SortedSet<string> errors = new(byPlace);
    private readonly SortedSet<string> lacks = new(byPlace);
    private readonly SortedSet<string> warnings = new(StringComparer.Ordinal);

    /// <summary>Each begins with file and line. What one file lacks of another comes last, since a fault of that other file may be the cause.</summary>
    public IReadOnlyCollection<string> Errors => [.. errors, .. lacks];

    public IReadOnlyCollection<string> Warnings => warnings;

    public void Add(string error)
    {
        lock (errors)
            errors.Add(error);
    }

    public void Add(ContentException error) => Add($"{error.File}:{error.Line}: {error.Problem}");

    /// <summary>Adds that something asked for is not there.</summary>
    public void Lack(string error)
    {
        lock (errors)
            lacks.Add(error);
    }

    public void Warn(string warning)
    {
        lock (warnings)
            warnings.Add(warning);
    }

    private static string Padded(string error) => Number().Replace(error, static number => number.Value.PadLeft(9, '0'));

    [GeneratedRegex(@"\d+")]
    private static partial Regex Number();
}
