/*
 * Loads the game's script assembly Farm.dll into script domains and checks the outcome: the types
 * and modules that result, whether their methods compile, what is refused when a registration is
 * left out, and the order of registrations. Load binds the scripts, while Prepare stops before
 * RegisterBindings, so the tests on refusals and registrations start from Prepare. Each test
 * disposes a domain of its own, but the one on the debug service also changes the static
 * LaunchOptions.Current and must put it back.
 */
using System.Net;
using System.Reflection;
using System.Runtime.CompilerServices;
using BrixGame;
using BrixGame.ScriptHost;
using Utils;

namespace Tests.Scripts;

/// <summary>The game's own scripts in the script host.</summary>
[Collection("stage")]
public sealed class FarmScriptTests
{
    /// <summary>
    /// DeclaredOnly leaves out inherited members, so a method is visited at the type that declares
    /// it and not again at each subclass.
    /// </summary>
    private const BindingFlags Declared = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static | BindingFlags.DeclaredOnly;

    [Fact]
    public void The_client_gets_nothing_but_proxies()
    {
        using var domain = FixtureScripts.Load(FixtureScripts.Farm);
        var modules = (ModuleMgr)Activator.CreateInstance(typeof(ModuleMgr), nonPublic: true)!;
        domain.Find("BrixGame.FarmGame", "Initialize", 1)([modules]);

        Assert.All(domain.Types.Where(type => domain.HostBaseOf(type) is not null), static type => Assert.True(type.IsSubclassOf(typeof(ScriptObject))));
        // A script type may derive straight from ScriptObject or from another script type; any
        // other base out of the game is one that should have been replaced by a proxy.
        Assert.DoesNotContain(domain.Types, static type => type.BaseType is { } above && above != typeof(ScriptObject) && HostMembers.IsOfGame(above));
        Assert.Contains(modules.AllMods, static module => module is BrixModuleAdapter.Adaptor);
        Assert.All(modules.AllMods, static module => Assert.Equal(typeof(Main).Assembly, module.GetType().Assembly));
    }

    // The runtime compiles a method when it is first called, which no play does for all of them.
    [Fact]
    public void Every_rewritten_method_compiles()
    {
        using var domain = FixtureScripts.Load(FixtureScripts.Farm);
        var methods = domain.Types.SelectMany(static type => type.GetMethods(Declared).Concat<MethodBase>(type.GetConstructors(Declared)));

        // A method with open type parameters cannot be prepared without type arguments, and an
        // abstract one has no body, so both are skipped. PrepareMethod throws on invalid code,
        // which fails the test.
        Assert.All(
            methods.Where(static method => !method.ContainsGenericParameters && method.GetMethodBody() is not null),
            static method => RuntimeHelpers.PrepareMethod(method.MethodHandle));
    }

    [Theory]
    [InlineData("adaptor BuildingAdapter", "Pen: derives from Building, which has no adaptor")]
    [InlineData("shape Action<Int64, Int32, Int32>", "a Action<Int64, Int32, Int32>, which has no shape or converter")]
    [InlineData("shape Action<SceneObject>", "whose converter lacks the shape Action<SceneObject>")]
    [InlineData("converter EventTriggerListener.VoidDelegate", "a EventTriggerListener.VoidDelegate, which has no shape or converter")]
    [InlineData("redirection GameUIContainer.EnsureSize", "GameUIContainer.EnsureSize (it has no redirection)")]
    public void Without_a_registration_that_they_need_they_are_refused(string missing, string reason)
    {
        using var domain = FixtureScripts.Prepare(FixtureScripts.Farm, without: missing);

        Assert.Contains(reason, Assert.Throws<ScriptsRefusedException>(domain.RegisterBindings).Message);
    }

    [Fact]
    public void All_that_downloaded_scripts_may_rely_on_is_registered_in_its_order()
    {
        // Converters and shapes come in two runs because the position counts as well as the
        // number: 12 + 122 + 22 + 8 + 2 + 1 makes 167 entries. A new registration must be counted
        // in the run where it is made.
        using var domain = FixtureScripts.Prepare(FixtureScripts.Farm);
        (string Kind, int Count)[] runs = [("adaptor", 12), ("shape", 122), ("converter", 22), ("redirection", 8), ("converter", 2), ("shape", 1)];

        Assert.Equal(runs.SelectMany(static run => Enumerable.Repeat(run.Kind, run.Count)), domain.Registrations.Select(static entry => entry.ToString()!.Split(' ')[0]));
        Assert.Null(domain.DebugService);
    }

    [Fact]
    public void The_debug_service_listens_when_asked_and_only_on_this_machine()
    {
        var usual = LaunchOptions.Current;
        Assert.Equal(56000, LaunchOptions.Parse([]).ScriptDebugServicePort);
        // Port 0 lets the system pick a free port, so the real one is read from the service. The
        // options must be set before Prepare, which starts the service.
        LaunchOptions.Current = LaunchOptions.Parse(["--script-debug", "on", "--script-debug-port", "0"]);
        try
        {
            using var domain = FixtureScripts.Prepare(FixtureScripts.Farm);

            Assert.Equal(IPAddress.Loopback, domain.DebugService!.Address.Address);
            Assert.StartsWith("adaptor BrixModuleAdapter: 0\n", ScriptCommands.Read(domain.DebugService));
        }
        finally
        {
            LaunchOptions.Current = usual;
        }
    }
}
