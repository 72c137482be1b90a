namespace BrixGame.ScriptHost;

/// <summary>Has the generator write an adaptor and its proxy class.</summary>
/// <param name="hostBase">What scripts may derive from.</param>
/// <param name="members">
/// What the proxy forwards, parted by commas: "Name/count of parameters", and behind a space the array in which the arguments
/// travel, unless that is "param1".
/// </param>
[AttributeUsage(AttributeTargets.Class)]
internal sealed class AdaptsAttribute(Type hostBase, params string[] members) : Attribute
{
    public Type HostBase => hostBase;

    public IReadOnlyList<string> Members => members;

    public bool ForwardsToString { get; set; } = true;
}
