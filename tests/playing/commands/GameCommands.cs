using System.Security.Cryptography;
using BrixGame;
using Stage;

namespace Tests.Playing;

/// <summary>Starts and ends the game, and plays its host's part.</summary>
internal sealed class GameCommands(PlaySession session)
{
    private const string Consent = "UI-Loading/Update/bg/Button";

    /// <summary>Goes the whole way to the farm, which is first given what the line asks for.</summary>
    [Command(0, CommandAttribute.Any)]
    public void Start(PlayLine line)
    {
        var village = session.Village;
        if (line.Words.Length > 0)
            village.Opened += () => FarmSettings.Apply(line, 0, village.FarmOf(Village.Me), village);

        session.WaitFor(line, static () => IsThere(Consent) || IsThere("UI-Main"), static () => "the game does not start");
        if (ScenePlace.Find(Consent) is { } button)
            session.Hand.Tap(ScenePlace.InWindow(button)!.Value);
        session.WaitFor(line, static () => IsThere("UI-Main") && !IsThere("UI-Loading"), static () => "the farm does not come");
        session.Wait(1);
    }

    [Command(1)]
    public void Open(PlayLine line) => session.Open(Named.Make<ITestScene>(line, line.Words[0]));

    /// <summary>Does what the player can do with the publisher's own buttons, or goes back to the login.</summary>
    [Command(1)]
    public void Host(PlayLine line)
    {
        switch (line.Words[0])
        {
            case "logout":
                PlatformSDK.Instance.Logout();
                break;
            case "switch":
                PlatformSDK.Instance.SwitchAccount();
                break;
            case "role":
                BrixGame.Functions.Net.SelectRole.SafeInvoke();
                break;
            default:
                throw line.Fault("the host does not know that");
        }
    }

    [Command(1, CommandAttribute.Any)]
    public void Steps(PlayLine line)
    {
        if (!session.Publisher!.Steps.SequenceEqual(line.Words))
            throw line.Fault($"the publisher was told {string.Join(' ', session.Publisher.Steps)}");
    }

    /// <summary>Lets the game expect the signature of somebody else on its scripts.</summary>
    [Command(0)]
    public void Forge(PlayLine line)
    {
        using var stranger = RSA.Create(2048);
        Trust(stranger);
    }

    /// <summary>Makes the key the one that came with the game.</summary>
    public static void Trust(RSA key)
    {
        var packaged = Directory.CreateDirectory(Path.Combine(Folders.Data, "packaged")).FullName;
        foreach (var file in Directory.EnumerateFiles(Folders.Packaged, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(packaged, Path.GetRelativePath(Folders.Packaged, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy, overwrite: true);
        }

        File.WriteAllText(Path.Combine(packaged, "config", "scripts.key"), Convert.ToHexString(key.ExportSubjectPublicKeyInfo()));
        Folders.Packaged = packaged;
    }

    [Command(0)]
    public void Quit(PlayLine line) => session.Loop.Quit();

    /// <summary>The lines that follow are played by a new process.</summary>
    [Command(0)]
    public void Restart(PlayLine line) => Quit(line);

    [Command(0)]
    public void Crash(PlayLine line) => session.Crash();

    private static bool IsThere(string path) => ScenePlace.Find(path) is not null;
}
