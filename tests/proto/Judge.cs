/*
 * Builds random messages with the public Protobuf classes, copies them into the msg classes and
 * compares the two. Both sides are reached by reflection: descriptors list the fields, and Ours
 * and Property find the matching class and property by name. Random makes a message, Copy carries
 * it over, and AssertSame checks a msg object against it field by field. Copy and AssertSame
 * descend into nested records, so a whole tree is covered by one call.
 */
using System.Collections;
using System.Reflection;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using msg;

namespace Tests.Proto;

/// <summary>The public compiler's classes of the same schema, as an independent opinion on what a message means.</summary>
internal static class Judge
{
    /// <summary>
    /// The texts include characters of several UTF-8 bytes, and one of 300 bytes, whose length no
    /// longer fits into a single varint byte.
    /// </summary>
    private static readonly string[] Texts = ["", "a", "Gänseblümchen", "稻草人与海", "🌾🐖", new('x', 300)];
    /// <summary>
    /// 127 is the last number that fits into one varint byte, 128 the first that needs two;
    /// negative ones take ten.
    /// </summary>
    private static readonly long[] Numbers = [0, 1, -1, 127, 128, 300, int.MaxValue, int.MinValue, long.MaxValue, long.MinValue];

    /// <summary>
    /// Found by reflection, so another schema file joins by itself if its classes are in the
    /// namespace Msg. Files that declare no message are left out.
    /// </summary>
    public static IReadOnlyList<FileDescriptor> Families { get; } =
        [.. typeof(Msg.MessageIdExtensions).Assembly.GetTypes()
            .Where(type => type.Namespace == "Msg" && type.Name.EndsWith("Reflection", StringComparison.Ordinal))
            .Select(type => (FileDescriptor)type.GetProperty("Descriptor", BindingFlags.Static | BindingFlags.Public)!.GetValue(null)!)
            .Where(file => file.MessageTypes.Count > 0)];

    public static IEnumerable<MessageDescriptor> Messages => Families.SelectMany(file => file.MessageTypes);

    /// <summary>The id that the schema gives a message; 0 for a record.</summary>
    public static int IdOf(MessageDescriptor type) => (int)(type.GetOptions()?.GetExtension(Msg.MessageIdExtensions.MessageId) ?? 0);

    /// <summary>An empty message of ours that goes by the same name.</summary>
    public static IMessageBase Ours(MessageDescriptor type) =>
        (IMessageBase)Activator.CreateInstance(typeof(IMessageBase).Assembly.GetType("msg." + type.Name, throwOnError: true)!)!;

    /// <summary>
    /// A repeated field gets 0 to 3 elements, a required one always a value, any other one in three
    /// cases out of four. The same seed gives the same message only while the order of the draws
    /// stays as it is.
    /// </summary>
    public static IMessage Random(MessageDescriptor type, Random random)
    {
        var message = (IMessage)Activator.CreateInstance(type.ClrType)!;
        foreach (var field in type.Fields.InDeclarationOrder())
        {
            if (field.IsRepeated)
            {
                var list = (IList)field.Accessor.GetValue(message);
                for (var left = random.Next(4); left > 0; left--)
                    list.Add(RandomValue(field, random));
            }
            else if (field.IsRequired || random.Next(4) > 0)
                field.Accessor.SetValue(message, RandomValue(field, random));
        }

        return message;
    }

    /// <summary>The same message in our class, filled through its properties.</summary>
    public static IMessageBase Copy(IMessage message)
    {
        var copy = Ours(message.Descriptor);
        foreach (var field in message.Descriptor.Fields.InDeclarationOrder())
        {
            var property = Property(copy, field);
            if (!field.IsRepeated)
            {
                // An absent field is not set at all, so that its absence is copied too; a present
                // one is set even when it holds its default, such as an empty text.
                if (field.Accessor.HasValue(message))
                    property.SetValue(copy, Convert(field.Accessor.GetValue(message), property.PropertyType));
                continue;
            }

            // The list is set even when it has no elements, so a copy has empty lists where a
            // message that was read may have null.
            var list = (IList)Activator.CreateInstance(property.PropertyType)!;
            foreach (var value in (IList)field.Accessor.GetValue(message))
                list.Add(Convert(value!, property.PropertyType.GenericTypeArguments[0]));
            property.SetValue(copy, list);
        }

        return copy;
    }

    /// <summary>Compares presence and value of every field, absent ones included.</summary>
    public static void AssertSame(IMessage expected, IMessageBase actual)
    {
        foreach (var field in expected.Descriptor.Fields.InDeclarationOrder())
        {
            var name = $"{field.ContainingType.Name}.{field.Name}";
            var theirs = field.Accessor.GetValue(expected);
            var ours = Property(actual, field).GetValue(actual);
            if (field.IsRepeated)
            {
                var (left, right) = ((IList)theirs, (IList?)ours);
                // Null and an empty list count as the same here, since a body without elements
                // cannot tell them apart.
                Assert.True(left.Count == (right?.Count ?? 0), $"{name} has {right?.Count} elements, not {left.Count}");
                for (var i = 0; i < left.Count; i++)
                    AssertSameValue(name, left[i], right![i]);
                continue;
            }

            // Presence is compared apart from the value: an absent number and a present 0 both
            // read as 0, but are written differently.
            var has = (bool)actual.GetType().GetProperty("Has" + Upper(field.Name))!.GetValue(actual)!;
            Assert.True(has == field.Accessor.HasValue(expected), $"{name} is {(has ? "present" : "absent")}");
            AssertSameValue(name, theirs, ours);
        }
    }

    private static void AssertSameValue(string name, object? theirs, object? ours)
    {
        // Records and enums are of different classes on the two sides, so records are compared
        // field by field and enums by number. The name stands in both tuples only so that a
        // failure shows the field.
        if (theirs is IMessage record)
            AssertSame(record, Assert.IsAssignableFrom<IMessageBase>(ours));
        else if (theirs is Enum)
            Assert.Equal((name, System.Convert.ToInt32(theirs)), (name, System.Convert.ToInt32(ours)));
        else
            Assert.Equal((name, theirs), (name, ours));
    }

    private static object Convert(object value, Type type) =>
        value is IMessage record ? Copy(record) : type.IsEnum ? Enum.ToObject(type, System.Convert.ToInt32(value)) : value;

    /// <summary>
    /// Enums get any number from 0 to 7, whether or not the schema names it. For Int32 the long is
    /// cut to its low 32 bits: long.MaxValue becomes -1 and long.MinValue becomes 0. A field type
    /// without a case throws, so that it cannot go untested.
    /// </summary>
    private static object RandomValue(FieldDescriptor field, Random random) => field.FieldType switch
    {
        FieldType.Message => Random(field.MessageType, random),
        FieldType.Enum => Enum.ToObject(field.EnumType.ClrType, random.Next(8)),
        FieldType.String => Texts[random.Next(Texts.Length)],
        FieldType.Bytes => ByteString.CopyFromUtf8(Texts[random.Next(Texts.Length)]),
        FieldType.Bool => random.Next(2) == 0,
        FieldType.Double => random.NextDouble() * 1000 - 500,
        FieldType.Int32 => unchecked((int)RandomNumber(random)),
        FieldType.Int64 => RandomNumber(random),
        _ => throw new NotSupportedException($"{field.FullName} is a {field.FieldType}"),
    };

    /// <summary>
    /// Half of the draws take an edge case from Numbers, the others a number from 0 to 9999.
    /// </summary>
    private static long RandomNumber(Random random) => random.Next(2) == 0 ? Numbers[random.Next(Numbers.Length)] : random.Next(10_000);

    /// <summary>
    /// A repeated field gets List added even if its name already ends so: snList is found as
    /// SnListList.
    /// </summary>
    private static PropertyInfo Property(IMessageBase message, FieldDescriptor field) =>
        message.GetType().GetProperty(Upper(field.Name) + (field.IsRepeated ? "List" : ""))
        ?? throw new MissingMemberException(message.GetType().Name, field.Name);

    private static string Upper(string name) => char.ToUpperInvariant(name[0]) + name[1..];
}
