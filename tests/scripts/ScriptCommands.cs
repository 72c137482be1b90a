using System.Net.Sockets;
using System.Security.Cryptography;
using BrixEngine;
using BrixGame;
using BrixGame.ScriptHost;
using Stage;
using Tests.Playing;

namespace Tests.Scripts;

/// <summary>Looks into the script host, and gives the game other scripts than its own.</summary>
internal sealed class ScriptCommands(PlaySession session)
{
    public static string Read(ScriptDebugService service)
    {
        using var caller = new TcpClient();
        caller.Connect(service.Address);
        return new StreamReader(caller.GetStream()).ReadToEnd();
    }

    /// <summary>Writes down what the debug service tells. The registrations that are named behind the file must have been used.</summary>
    [Command(1, CommandAttribute.Any)]
    public void Uses(PlayLine line)
    {
        var domain = Main.Inst!.AppDomain!;
        if (domain.DebugService is null)
            domain.StartDebugService(0);
        var report = Read(domain.DebugService!);
        File.WriteAllText(session.Output(line.Words[0]), report);

        foreach (var name in line.Words[1..])
        {
            if (!report.Split('\n').Any(entry => entry.StartsWith($"{name}: ") && entry != $"{name}: 0"))
                throw line.Fault($"{name} was not used");
        }
    }

    /// <summary>While the game asks whether it may download: it will get scripts of that source text, rightly signed.</summary>
    [Command(1)]
    public void Scripts(PlayLine line)
    {
        using var key = RSA.Create(2048);
        GameCommands.Trust(key);
        var signed = new TextAsset("Farm.dll.bytes", SignedAssembly.Seal(FixtureScripts.Compile(line.Words[0]), key));
        BrixRootCore.ResMgr.RegisterAsset(signed.Name, signed);
    }
}
