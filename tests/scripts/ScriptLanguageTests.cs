/*
 * Runs each public static method of Fixture.Language twice, once from the assembly as compiled and
 * once from the script domain that rewrote it, and compares the results.
 */
using System.Reflection;
using System.Runtime.Loader;
using Microsoft.CodeAnalysis;

namespace Tests.Scripts;

public sealed class ScriptLanguageTests
{
    [Theory]
    [InlineData(OptimizationLevel.Release)]
    [InlineData(OptimizationLevel.Debug)]
    public void Rewritten_code_does_what_it_did_as_it_was_written(OptimizationLevel level)
    {
        var assembly = FixtureScripts.Compile(FixtureScripts.Source("Language.cs"), level: level);
        // A load context of its own keeps the untouched copy apart from the domain's.
        var written = new AssemblyLoadContext(null).LoadFromStream(new MemoryStream(assembly)).GetType("Fixture.Language")!;
        using var domain = FixtureScripts.Load(assembly);

        var cases = written.GetMethods(BindingFlags.Public | BindingFlags.Static);
        Assert.NotEmpty(cases);
        Assert.All(cases, method => Assert.Equal(method.Invoke(null, null), domain.Find(written.FullName!, method.Name, 0)([])));
        // Equal results alone would not show that these converters took part, so their use is
        // checked too.
        foreach (var converter in (string[])["Comparison<ScriptObject>", "Predicate<ScriptObject>", "Func<ScriptObject, Int32>"])
            Assert.True(domain.Registrations.Single(registration => registration.ToString() == $"converter {converter}").Uses > 0, converter);
    }
}
