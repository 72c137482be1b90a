using System.Numerics;
using Stage;

namespace Builder.Models;

/// <summary>A clip as its source describes it.</summary>
internal sealed class ClipSource(string name, float length, WrapMode wrap, bool isPart)
{
    public string Name { get; } = name;

    /// <summary>In seconds.</summary>
    public float Length { get; } = length;

    public WrapMode Wrap { get; } = wrap;

    /// <summary>Whether it leaves alone the bones that only other clips move.</summary>
    public bool IsPart { get; } = isPart;

    /// <summary>For every bone and channel the points: shares of the clip and changes to the pose at rest.</summary>
    public Dictionary<(string Bone, Channel Channel), List<(float Time, Vector3 Value)>> Tracks { get; } = [];
}
