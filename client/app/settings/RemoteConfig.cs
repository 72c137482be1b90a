using System.Globalization;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>
/// What the configuration server says about this version of the client: the game server's address and the version of
/// the resources. A developer's file on the device can change both.
/// </summary>
public static class RemoteConfig
{
    private const string OverrideFile = "InvalidConfig";
    private const string NoVersion = "0";

    /// <summary>How long the server may take. The start of the game waits for its answer.</summary>
    internal static TimeSpan TimeLimit = TimeSpan.FromSeconds(5);

    /// <summary>Applies the developer's file, if there is one: a game server and a resource version, a line each.</summary>
    public static void ApplyOverrideFile()
    {
        var file = Path.Combine(Folders.Data, OverrideFile);
        if (!File.Exists(file))
            return;

        GameConfig.InvalidConfig = true;
        try
        {
            var lines = Lines(File.ReadAllText(file));
            if (lines is [var server, var version, ..])
            {
                GameConfig.serverIP = server;
                GameConfig.Res_Version = int.TryParse(version, CultureInfo.InvariantCulture, out var number) ? number : 0;
            }
            else if (lines.Length > 0)
            {
                Log.Error("initSdk Parse InvalidConfig Error :there is no second line with the resource version");
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error("initSdk Parse InvalidConfig Error :" + e.Message);
        }
    }

    /// <summary>Asks the server. One of the callbacks runs on the main thread, at the start of a later frame.</summary>
    public static void GetResConfigFromWebServer(Action succeeded, Action<string> failed)
    {
        var folder = GameConfig.VERSION_CODE + (GameConfig.InvalidConfig ? "TEST/" : "/");
        var address = GameConfig.SERVER_LIST_HOST + folder + GameConfig.RES_CONFIG_FILENAME;
        Tasks.Start(async () =>
        {
            try
            {
                var text = await Download(address);
                NextFrameQueue.PostFromWorker(() =>
                {
                    Apply(text);
                    succeeded();
                });
            }
            catch (Exception e)
            {
                NextFrameQueue.PostFromWorker(() => failed(e.Message));
            }
        });
    }

    /// <summary>Applies the server's answer: the game server and the resource version, a line each; "0" for no version.</summary>
    internal static void Apply(string text)
    {
        if (Lines(text) is not [var server, var version, ..])
            return;

        if (GameConfig.Res_Version != 0)
            version = GameConfig.Res_Version.ToString(CultureInfo.InvariantCulture);

        EngineDelegateCore.DynamicResource = version is not ("" or NoVersion);
        EngineDelegateCore.DropDownloads = version == NoVersion;
        if (EngineDelegateCore.DynamicResource)
            SysConf.GAME_RES_URL = $"{GameConfig.GameResURL}{GameConfig.VERSION_CODE.Replace(".", "")}/{version}";

        if (!GameConfig.InvalidConfig && server.Length > 0)
            GameConfig.serverIP = server;
    }

    // The answer names the server that gets the player's login, so nobody on the way may change it.
    private static async Task<string> Download(string address)
    {
        var uri = new Uri(address);
        if (uri.Scheme != Uri.UriSchemeHttps && !uri.IsLoopback)
            throw new InvalidOperationException($"{address} is not protected by HTTPS");

        using var client = new HttpClient(OutsideProxy.NewHandler()) { Timeout = TimeLimit };
        return await client.GetStringAsync(uri);
    }

    private static string[] Lines(string text) =>
        text.Trim('\r', ' ') is { Length: > 0 } trimmed ? Array.ConvertAll(trimmed.Split('\n'), static line => line.Trim()) : [];
}
