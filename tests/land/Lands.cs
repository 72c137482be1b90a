/*
 * Compiles lands for the tests, either one of the game's by name or one from source text, with one
 * shared set of meshes.
 */
using System.Text;
using Builder;
using Builder.Levels;
using Builder.Models;

namespace Tests.Land;

/// <summary>Compiles lands with the game's own things.</summary>
internal static class Lands
{
    private static readonly List<SourceFile> files = SourceFile.FindAll(BuildOptions.FindContent());
    /// <summary>
    /// Static fields are set in the order they are written, so this must stay below the files.
    /// </summary>
    private static readonly MeshCompiler meshes = new(files, new ModelShelf(files));

    public static LandCompiler OfGame(string name) => new(files.Single(file => file.Name == name + ".land"), meshes);

    public static LandCompiler Of(string source) => new(new SourceFile("test", "test/field.land", "") { Bytes = Encoding.UTF8.GetBytes(source) }, meshes);

    public static byte[] Make(this LandCompiler land, string file) => land.Files.Single(made => made.Name == file).Make();
}
