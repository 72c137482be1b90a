using System.Collections;
using System.Globalization;
using System.Reflection;
using msg;

namespace Tests.Playing;

/// <summary>A message as a line of a play has it: its class, then its fields as NAME=VALUE.</summary>
/// <remarks>Lists have commas, and "\n" begins a new line. "@me" and "@anna" are ids of players, "@me/1101" is the id of that player's first building of a kind.</remarks>
internal static class WrittenMessage
{
    public static IMessageBase Read(PlayLine line, int firstWord, Village village)
    {
        var type = TypeOf(line, firstWord);
        var message = (IMessageBase)Activator.CreateInstance(type)!;
        foreach (var (name, text) in line.Settings(firstWord + 1))
        {
            var member = type.GetProperty(name, BindingFlags.Public | BindingFlags.Instance | BindingFlags.IgnoreCase) ?? throw line.Fault($"{type.Name} has no {name}");
            member.SetValue(message, Value(text, member.PropertyType, village));
        }
        return message;
    }

    public static Type TypeOf(PlayLine line, int word) =>
        typeof(CSPing).Assembly.GetType($"{typeof(CSPing).Namespace}.{line.Words[word]}") ?? throw line.Fault($"there is no message {line.Words[word]}");

    private static object Value(string text, Type type, Village village)
    {
        if (type.IsAssignableTo(typeof(IList)) && type.GenericTypeArguments is [var itemType])
        {
            var list = (IList)Activator.CreateInstance(type)!;
            foreach (var item in text.Split(','))
                list.Add(Value(item, itemType, village));
            return list;
        }

        return type.IsEnum
            ? Enum.Parse(type, text)
            : Convert.ChangeType(text.StartsWith('@') ? Id(text[1..], village) : text.Replace("\\n", "\n"), type, CultureInfo.InvariantCulture);
    }

    private static long Id(string name, Village village) => name.Split('/') is [var owner, var kind]
        ? village.FarmOf(owner).Buildings.First(building => $"{building.Sn}" == kind).Id
        : village.FarmOf(name).Id;
}
