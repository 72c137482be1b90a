using Mono.Cecil;

namespace Tests.Account;

public sealed class ScriptReachTests
{
    /// <summary>What downloaded code has no business with, and a small interpreter would not offer.</summary>
    private static readonly string[] closed =
        ["System.IO", "System.Net", "System.Reflection", "System.Threading", "System.Diagnostics.Process", "System.Runtime.InteropServices", "Microsoft.Data", "Mono.Cecil"];

    /// <summary>What the compiler itself puts into every event.</summary>
    private const string ForEvents = "System.Threading.Interlocked.";

    [Fact]
    public void Downloaded_scripts_touch_neither_files_nor_sockets_nor_threads()
    {
        using var scripts = AssemblyDefinition.ReadAssembly(Path.Combine(AppContext.BaseDirectory, "Farm.dll"));
        var used = scripts.MainModule.GetMemberReferences()
            .Where(static member => !member.DeclaringType.Name.EndsWith("Attribute", StringComparison.Ordinal))
            .Select(static member => $"{member.DeclaringType.FullName}.{member.Name}");
        Assert.Empty(used.Where(static name => !name.StartsWith(ForEvents, StringComparison.Ordinal) && closed.Any(space => name.StartsWith(space, StringComparison.Ordinal))));
    }
}
