namespace System.Runtime.CompilerServices;

/// <summary>The runtime knows it by this name: the assembly that bears it may use what the named one keeps to itself.</summary>
[AttributeUsage(AttributeTargets.Assembly)]
internal sealed class IgnoresAccessChecksToAttribute(string assemblyName) : Attribute
{
    public string AssemblyName => assemblyName;
}
