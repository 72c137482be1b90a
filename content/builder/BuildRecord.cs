using System.Text.Json;

namespace Builder;

/// <summary>What the last good build made of what; kept beside the output.</summary>
internal sealed class BuildRecord
{
    /// <summary>Changes when any source or the builder does.</summary>
    public string Sources { get; set; } = "";

    public int Version { get; set; }

    public List<string> Warnings { get; set; } = [];

    public Dictionary<string, Bundle> Bundles { get; set; } = [];

    /// <summary>The length of every file that the game or its downloads need, by its place in the output.</summary>
    public Dictionary<string, long> Sizes { get; set; } = [];

    public static BuildRecord Read(string file)
    {
        try
        {
            return File.Exists(file) ? JsonSerializer.Deserialize<BuildRecord>(File.ReadAllText(file)) ?? new() : new();
        }
        catch (JsonException)
        {
            return new();
        }
    }

    public void Write(string file) => File.WriteAllText(file, JsonSerializer.Serialize(this));

    /// <summary>A bundle's file, and what it was made of.</summary>
    public sealed record Bundle(string Key, string File, int Size, string Md5);
}
