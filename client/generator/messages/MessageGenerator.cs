/*
 * Runs inside the compiler and emits C# source from the .proto files handed to the project as
 * additional files. All files are read into one Schema, then field types are checked, then the
 * writers produce the sources. A schema error is reported as a diagnostic and ends the run before
 * any source is added.
 */
using System;
using System.Collections.Immutable;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Text;

namespace Generator.Messages;

/// <summary>Turns the schema of the game protocol (*.proto) into the message classes, their id table and their parser.</summary>
[Generator]
public sealed class MessageGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var files = context.AdditionalTextsProvider
            .Where(file => file.Path.EndsWith(".proto", StringComparison.Ordinal))
            .Select((file, cancellation) => (file.Path, Text: file.GetText(cancellation)?.ToString() ?? ""))
            .Collect();
        context.RegisterSourceOutput(files, Generate);
    }

    private static void Generate(SourceProductionContext output, ImmutableArray<(string Path, string Text)> files)
    {
        if (files.IsEmpty)
            return;

        var schema = new Schema();
        var reader = new SchemaReader(schema);
        // Ordinal order by path keeps the outcome, and which error is reported first, independent
        // of the order in which the compiler lists the files.
        foreach (var (path, text) in files.OrderBy(file => file.Path, StringComparer.Ordinal))
        {
            try
            {
                reader.Read(text);
            }
            catch (SchemaException error)
            {
                output.ReportDiagnostic(SchemaFault.At(path, error.Line, error.Message));
                return;
            }
        }

        // This waits until all files are read, because a field may name a type that a later file
        // declares.
        var unknown = schema.Messages.Values
            .SelectMany(message => message.Fields, (message, field) => (message, field))
            .FirstOrDefault(member => !FieldKinds.Knows(member.field.Type, schema));
        // With no match FirstOrDefault gives a tuple of nulls, so the field tells whether one was
        // found.
        if (unknown.field is not null)
        {
            output.ReportDiagnostic(SchemaFault.Anywhere($"{unknown.message.Name}.{unknown.field.Name} has the unknown type {unknown.field.Type}"));
            return;
        }

        var messages = schema.Messages.Values.OrderBy(message => message.Name, StringComparer.Ordinal).ToList();
        var classes = new MessageWriter(schema);
        // One source per name prefix: DItem goes to Messages.D.g.cs, CSLogin to Messages.CS.g.cs.
        // A name that does not begin with D needs at least two letters.
        foreach (var family in messages.GroupBy(message => message.Name.Substring(0, message.Name[0] == 'D' ? 1 : 2)))
            output.AddSource($"Messages.{family.Key}.g.cs", SourceText.From(classes.WriteAll(family), Encoding.UTF8));
        output.AddSource("MsgDef.g.cs", SourceText.From(TableWriter.WriteIds(messages), Encoding.UTF8));
        output.AddSource("MsgParser.g.cs", SourceText.From(TableWriter.WriteParser(messages), Encoding.UTF8));
        output.AddSource("Enums.g.cs", SourceText.From(TableWriter.WriteEnums(schema), Encoding.UTF8));
    }
}
