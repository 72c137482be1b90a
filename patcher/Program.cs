/*
 * Applies the mod files to a project one by one. A problem or file error is printed, the next file
 * still gets its turn, and the exit code becomes 1; wrong arguments give 2.
 */
using VelmoraBuild;

if (args is not [var project, _, ..])
{
    Console.Error.WriteLine("""
        Inserts blocks of code into the sources of a generated project.

            patcher PROJECT MODFILE [MODFILE …]
        """);
    return 2;
}

// XCSourceMod appends file names directly, so exactly one separator must end this.
XCodePostProcess.pathToBuiltProject = Path.TrimEndingDirectorySeparator(project) + Path.DirectorySeparatorChar;
var status = 0;
foreach (var file in args[1..])
{
    try
    {
        var mod = new XCSourceMod(XCodePostProcess.pathToBuiltProject, file);
        mod.ApplySourceMod();
        foreach (var problem in mod.Problems)
            Fail(problem);
    }
    catch (Exception e) when (e is IOException or UnauthorizedAccessException)
    {
        Fail(e.Message);
    }
}
return status;

void Fail(string problem)
{
    Console.Error.WriteLine(problem);
    status = 1;
}
