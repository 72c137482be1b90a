using System.Text;

namespace Stage;

/// <summary>A file of a bundle as it is: its unchanged bytes, and its text for those who want text.</summary>
public sealed class TextAsset(string name, byte[] bytes) : StageObject
{
    private string? text;

    public override string Name { get; set; } = name;

    public byte[] Bytes { get; } = bytes;

    /// <summary>The bytes read as UTF-8, without a byte order mark.</summary>
    public string Text => text ??= Encoding.UTF8.GetString(Bytes.AsSpan().StartsWith("\uFEFF"u8) ? Bytes.AsSpan(3) : Bytes);
}
