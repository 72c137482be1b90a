namespace Builder;

/// <summary>What became of a build.</summary>
/// <param name="Errors">Each begins with file and line. When there are any, the output is that of the last good build.</param>
/// <param name="Warnings">What is missing and yet keeps nobody from playing.</param>
/// <param name="Built">The bundles that had to be made anew.</param>
/// <param name="Version">The number of this content: another one when anything in it differs.</param>
public sealed record BuildResult(IReadOnlyCollection<string> Errors, IReadOnlyCollection<string> Warnings, IReadOnlyCollection<string> Built, int Version)
{
    public bool IsGood => Errors.Count == 0;
}
