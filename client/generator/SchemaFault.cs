using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Generator;

/// <summary>Says what is wrong with a schema where the compiler shows its own errors.</summary>
internal static class SchemaFault
{
    private static readonly DiagnosticDescriptor fault =
        new("SCHEMA", "Schema", "{0}", "Schema", DiagnosticSeverity.Error, isEnabledByDefault: true);

    /// <param name="line">Counted from 1.</param>
    public static Diagnostic At(string file, int line, string message)
    {
        var start = new LinePosition(line - 1, 0);
        return Diagnostic.Create(fault, Location.Create(file, default, new LinePositionSpan(start, start)), message);
    }

    public static Diagnostic Anywhere(string message) => Diagnostic.Create(fault, Location.None, message);
}
