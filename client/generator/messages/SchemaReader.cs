/*
 * Parses schema text line by line with regular expressions and adds what it finds to the Schema it
 * was given. Read splits each line into code and remark, and ReadDeclaration interprets the code
 * according to which block is open. The open block is kept in fields between lines. One reader
 * serves several files, so names and message ids are checked for duplicates across all of them.
 * Code that fits no pattern ends in a SchemaException with its line number.
 */
using System.Collections.Generic;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Generator.Messages;

/// <summary>
/// Reads the part of the proto2 language that the schema uses: enumerations and flat messages,
/// one declaration a line. A comment line belongs to the declaration below it, one at a line's end to that line.
/// </summary>
internal sealed class SchemaReader(Schema schema)
{
    /// <summary>
    /// The third group matches only when the block is closed on the same line, as in "message Ping
    /// {}".
    /// </summary>
    private static readonly Regex Open = new(@"^(enum|message) (\w+) \{(\})?$");
    private static readonly Regex Value = new(@"^(\w+) = (\d+);$");
    private static readonly Regex Id = new(@"^option \(message_id\) = (\d+);$");
    private static readonly Regex Field = new(@"^(optional|required|repeated) (\w+) (\w+) = (\d+);$");
    /// <summary>
    /// The whole group is optional, so an empty line matches too.
    /// </summary>
    private static readonly Regex Ignored = new(@"^((syntax|package|import) .*;|extend .*\{)?$");

    /// <summary>
    /// Message names by id, kept across calls of Read so that a clash between two files is found.
    /// </summary>
    private readonly Dictionary<int, string> ids = [];
    private SchemaEnum? openEnum;
    private SchemaMessage? openMessage;
    private bool inExtension;

    public void Read(string text)
    {
        var comment = "";
        var number = 0;
        foreach (var raw in text.Split('\n'))
        {
            number++;
            var slashes = raw.IndexOf("//", System.StringComparison.Ordinal);
            var code = (slashes < 0 ? raw : raw.Substring(0, slashes)).Trim();
            var remark = slashes < 0 ? "" : raw.Substring(slashes + 2).Trim();
            // Consecutive comment lines are joined with spaces. A blank line does not come in
            // here; it passes as an empty declaration and drops the comment gathered so far.
            if (code.Length == 0 && remark.Length > 0)
            {
                comment = comment.Length == 0 ? remark : comment + " " + remark;
                continue;
            }

            // A comment above the declaration wins over the remark at its end.
            if (!ReadDeclaration(code, comment.Length > 0 ? comment : remark, number))
                throw new SchemaException($"'{code}' is not understood here", number);
            comment = "";
        }
    }

    /// <summary>
    /// Returns false when the code does not fit the place where it stands, which Read turns into an
    /// exception. The closing brace is tested first because it ends any kind of block.
    /// </summary>
    private bool ReadDeclaration(string code, string comment, int line)
    {
        if (code == "}")
        {
            openEnum = null;
            openMessage = null;
            inExtension = false;
            return true;
        }

        // The body of an extend block is skipped unread until its closing brace.
        if (inExtension)
            return true;
        if (openEnum is not null)
            return ReadValue(openEnum, code);
        if (openMessage is not null)
            return ReadMember(openMessage, code, comment, line);

        var open = Open.Match(code);
        if (!open.Success)
        {
            // This is set before the pattern is checked; an extend line that does not end in a
            // brace still fails on the next line.
            inExtension = code.StartsWith("extend ", System.StringComparison.Ordinal);
            return Ignored.IsMatch(code);
        }

        var name = open.Groups[2].Value;
        if (schema.Enums.ContainsKey(name) || schema.Messages.ContainsKey(name))
            throw new SchemaException($"{name} is declared twice", line);
        if (open.Groups[1].Value == "enum")
            schema.Enums.Add(name, openEnum = new SchemaEnum(name, comment));
        else
            schema.Messages.Add(name, openMessage = new SchemaMessage(name, comment));
        // A message closed on its own line has no later brace to end it. Left open, it would take
        // the next declaration for a member.
        if (open.Groups[3].Success)
            openMessage = null;
        return true;
    }

    /// <summary>The names of values carry the enumeration's name in front, because all files share one scope for them.</summary>
    private static bool ReadValue(SchemaEnum into, string code)
    {
        var value = Value.Match(code);
        var prefix = into.Name + "_";
        // In the enumeration Color, "Color_Red = 1;" is stored as Red with 1. A value without the
        // prefix is refused, and only an empty line passes without adding anything.
        if (!value.Success || !value.Groups[1].Value.StartsWith(prefix, System.StringComparison.Ordinal))
            return code.Length == 0;

        into.Values.Add(new(value.Groups[1].Value.Substring(prefix.Length), Number(value.Groups[2])));
        return true;
    }

    private bool ReadMember(SchemaMessage into, string code, string comment, int line)
    {
        var id = Id.Match(code);
        if (id.Success)
        {
            into.Id = Number(id.Groups[1]);
            // The exception names the message that took the id first.
            if (ids.TryGetValue(into.Id, out var other))
                throw new SchemaException($"{into.Name} has the id of {other}", line);
            ids.Add(into.Id, into.Name);
            return true;
        }

        var field = Field.Match(code);
        if (!field.Success)
            return code.Length == 0;

        // The pattern lets only three words through, so the default case is "optional".
        var rule = field.Groups[1].Value switch { "required" => Rule.Required, "repeated" => Rule.Repeated, _ => Rule.Optional };
        into.Fields.Add(new SchemaField(rule, field.Groups[2].Value, field.Groups[3].Value, Number(field.Groups[4]), comment));
        return true;
    }

    private static int Number(Group digits) => int.Parse(digits.Value, CultureInfo.InvariantCulture);
}
