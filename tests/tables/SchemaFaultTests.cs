/*
 * Runs both source generators in memory on a faulty schema and checks that the fault is reported
 * at the right file and line. The alias is needed to reach the generators' types, which are not in
 * the global namespace here.
 */
extern alias generator;

using generator::Generator.Messages;
using generator::Generator.Tables;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Text;

namespace Tests.Tables;

public sealed class SchemaFaultTests
{
    [Theory]
    [InlineData("tables.schema", "# Prices\ntable ConfPrice\n  sn int\n  coins itn", 4, "the column coins needs a type")]
    [InlineData("tables.schema", "table ConfPrice scripts(Get, arry)\n  sn int", 1, "scripts know no operation arry")]
    [InlineData("prices.proto", "message CSPrice {\n  optional int32 coins;\n}", 2, "'optional int32 coins;' is not understood here")]
    public void The_compiler_shows_a_fault_in_a_schema_at_its_line(string file, string schema, int line, string message)
    {
        var driver = CSharpGeneratorDriver.Create(
            [new RowClassGenerator().AsSourceGenerator(), new MessageGenerator().AsSourceGenerator()], [new SchemaFile(file, schema)]);
        // Both generators see each file, so a single fault also means that the one not concerned
        // kept silent.
        var fault = Assert.Single(driver.RunGenerators(CSharpCompilation.Create("Prices"), TestContext.Current.CancellationToken).GetRunResult().Diagnostics);

        // Roslyn counts lines from 0, the cases from 1: "coins itn" is at 3 there and expected at
        // 4.
        Assert.Equal((file, line), (fault.Location.GetLineSpan().Path, fault.Location.GetLineSpan().StartLinePosition.Line + 1));
        Assert.StartsWith(message, fault.GetMessage());
    }

    /// <summary>
    /// Hands a string to the generators as if it were a file of the project; nothing is read from
    /// disk.
    /// </summary>
    private sealed class SchemaFile(string path, string text) : AdditionalText
    {
        public override string Path => path;

        public override SourceText GetText(CancellationToken cancellationToken = default) => SourceText.From(text);
    }
}
