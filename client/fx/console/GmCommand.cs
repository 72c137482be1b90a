using System.Globalization;
using System.Reflection;
using msg;

namespace BrixGame;

/// <summary>A class that the console can fill in and carry out: a command of the client, or a developer's request to the server.</summary>
public sealed class GmCommand(Type type)
{
    public static IReadOnlyList<GmCommand> All { get; } =
    [
        new(typeof(CloseGuide)),
        new(typeof(ShowRenameUI)),
        new(typeof(ShowLimitMap)),
        new(typeof(CSGmAddItem)),
        new(typeof(CSGmClearAccount)),
        new(typeof(CSGmCmd)),
    ];

    public string DisplayName => type.GetCustomAttribute<ClientGmDisplayNameAttribute>()?.Name ?? type.Name;

    public string SearchKey => type.FullName!;

    public IEnumerable<PropertyInfo> Inputs => type.GetProperties(BindingFlags.Public | BindingFlags.Instance).Where(IsInput).OrderBy(static input => input.MetadataToken);

    /// <summary>A fresh command with what was typed; none if a text does not suit its input.</summary>
    public object? Make(IEnumerable<(PropertyInfo Input, string Text)> typed)
    {
        var command = Activator.CreateInstance(type);
        foreach (var (input, text) in typed)
        {
            if (Convert(text, input.PropertyType) is not { } value)
                return null;
            input.SetValue(command, value);
        }

        return command;
    }

    private static bool IsInput(PropertyInfo property) =>
        property.Name is not ("MessageID" or "IsInitialized" or "SerializedSize")
        && !property.Name.EndsWith("Specified", StringComparison.Ordinal)
        && !property.Name.StartsWith("Has", StringComparison.Ordinal);

    private static object? Convert(string text, Type wanted)
    {
        if (wanted == typeof(int))
            return int.TryParse(text, CultureInfo.InvariantCulture, out var whole) ? whole : null;
        if (wanted == typeof(float))
            return float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
        return wanted.IsInstanceOfType(text) ? text : null;
    }
}
