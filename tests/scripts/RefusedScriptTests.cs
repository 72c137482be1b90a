/*
 * Plays the client's start with signed scripts that cannot run, and checks that it reaches the
 * trouble screen and that the log gives the cause.
 */
using Tests.Playing;

namespace Tests.Scripts;

public sealed class RefusedScriptTests : IDisposable
{
    private readonly Sessions sessions = new();

    public void Dispose() => sessions.Dispose();

    [Fact]
    public void The_player_is_told_of_signed_scripts_that_break_a_rule_and_the_log_names_the_class()
    {
        // The scripts must be exchanged while the update screen waits, because the tap on its
        // button starts the download.
        var log = sessions.Play("""
            until UI-Loading/Update
            scripts "class Cow : AbstractModule;"
            tap UI-Loading/Update/bg/Button
            until UI-Loading/Trouble
            """);

        Assert.Contains("The scripts cannot run: Cow: derives from AbstractModule, which has no adaptor", log);
    }

    [Fact]
    public void The_player_is_told_of_signed_scripts_with_a_type_that_does_not_load()
    {
        // Mule compiles, but a reference and a number share offset 0, which the runtime refuses
        // when it loads the type.
        var log = sessions.Play("""
            until UI-Loading/Update
            scripts "using System.Runtime.InteropServices; [StructLayout(LayoutKind.Explicit)] struct Mule { [FieldOffset(0)] public object Horse; [FieldOffset(0)] public int Donkey; }"
            tap UI-Loading/Update/bg/Button
            until UI-Loading/Trouble
            """);

        Assert.Contains("Could not load type 'Mule'", log);
    }
}
