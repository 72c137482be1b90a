using System.Numerics;

namespace BrixGame;

/// <summary>Something that can be done to a thing on the farm, and what it costs.</summary>
public sealed class Offer
{
    /// <summary>The place of the farm over which it is made.</summary>
    public required Vector3 Place { get; init; }

    public required string Title { get; init; }

    /// <summary>Items and how many of them.</summary>
    public (int Item, int Count)[] Cost { get; set; } = [];

    /// <summary>What the button says.</summary>
    public required string Label { get; init; }

    public required Action Accept { get; init; }

    /// <summary>Seconds until it happens by itself; 0 if it never does.</summary>
    public float Time { get; init; }

    /// <summary>Seconds that this takes in all.</summary>
    public float TotalTime { get; init; }
}
