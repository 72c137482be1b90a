/*
 * Holds a tool's label for a step or property, and compares labels by their text alone.
 */
namespace BrixEngine.Implement;

/// <summary>What tools call a step or one of its values.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Property)]
public sealed class DisplayNameAttribute(string displayName = "") : Attribute
{
    public static readonly DisplayNameAttribute Default = new();

    public string DisplayName => DisplayNameValue;

    public string DisplayNameValue { get; set; } = displayName;

    public override bool Equals(object? obj) => obj is DisplayNameAttribute other && other.DisplayName == DisplayName;

    /// <summary>
    /// Follows the settable name: changing that name while the attribute is a key in a hash table
    /// makes it unfindable.
    /// </summary>
    public override int GetHashCode() => DisplayName.GetHashCode();

    public override bool IsDefaultAttribute() => Equals(Default);
}
