using BrixGame;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Tests.Scripts;

/// <summary>Compiles small scripts against the client, and loads them as the game does.</summary>
internal static class FixtureScripts
{
    private const string Usings = """
        global using System;
        global using System.Collections;
        global using System.Collections.Generic;
        global using System.Linq;
        global using System.Numerics;
        global using BrixGame;
        global using Stage;
        global using Utils;
        """;

    private static readonly MetadataReference[] references =
    [
        .. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator)
            .Where(static file => Path.GetFileName(file) is "Client.dll" or "Stage.dll" or "Proto.dll" or "Google.Protobuf.dll" || Path.GetFileName(file).StartsWith("System."))
            .Select(static file => MetadataReference.CreateFromFile(file)),
    ];

    /// <summary>The game's own scripts.</summary>
    public static byte[] Farm => File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "Farm.dll"));

    /// <summary>The text of a file in "fixtures".</summary>
    public static string Source(string file)
    {
        using var reader = new StreamReader(typeof(FixtureScripts).Assembly.GetManifestResourceStream(file)!);
        return reader.ReadToEnd();
    }

    /// <param name="name">The assembly's. Under the name "Tests" the compiler lets it use what is internal to the client.</param>
    public static byte[] Compile(string source, string name = "Fixture", OptimizationLevel level = OptimizationLevel.Release)
    {
        var options = new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary, optimizationLevel: level, allowUnsafe: true);
        using var image = new MemoryStream();
        var result = CSharpCompilation.Create(name, [CSharpSyntaxTree.ParseText(Usings), CSharpSyntaxTree.ParseText(source)], references, options).Emit(image);
        Assert.Empty(result.Diagnostics.Where(static note => note.Severity == DiagnosticSeverity.Error));
        return image.ToArray();
    }

    /// <summary>A domain with everything registered, whose scripts are not bound yet.</summary>
    /// <param name="without">The registration of this text is left out.</param>
    public static ScriptDomain Prepare(byte[] assembly, string? without = null)
    {
        var domain = new ScriptDomain(registration => registration.ToString() == without);
        domain.LoadAssembly(assembly);
        Main.InitScriptRuntime(domain);
        return domain;
    }

    public static ScriptDomain Load(byte[] assembly)
    {
        var domain = Prepare(assembly);
        domain.RegisterBindings();
        return domain;
    }
}
