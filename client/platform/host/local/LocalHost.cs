using System.Globalization;
using System.Net.Http.Json;
using System.Text.Json;
using System.Text.Json.Nodes;
using Stage;
using static BrixGame.HostAnswers;

namespace BrixGame;

/// <summary>
/// The host on a desktop computer: it keeps the player's accounts in the data folder and lets the login service vouch for
/// them. What a phone would offer beyond that is answered as a device that lacks it.
/// </summary>
public sealed class LocalHost(Uri loginService) : IHostActivity
{
    private const string AccountsFile = "accounts.json";

    /// <summary>How bright the window stays while nobody touches it: whoever waits for his wheat still sees it grow.</summary>
    private const float IdleBrightness = 0.6f;

    private readonly HttpClient http = new(OutsideProxy.NewHandler()) { BaseAddress = loginService, Timeout = TimeSpan.FromSeconds(10) };

    private HostServices Services => field ??= new HostServices(loginService, next => Tasks.Start(() => Login("switch_account_result", next)));

    public void Call(string method, params ReadOnlySpan<object?> arguments)
    {
        switch (method)
        {
            case "GetChannelID":
                Answer(
                    "channelid_result", ("serviceID", "local"), ("channelID", "desktop"), ("localeID", Device.Language),
                    ("serviceCode", "local"), ("channelName", "desktop"), ("opID", "0"));
                Answer("init_result", ("result", "1"), ("code", "0"));
                Answer("android_uiset", ("center", "0"), ("logout", "1"), ("switch", "1"), ("result", "1"));
                Screen.FocusChanged += static hasFocus =>
                {
                    if (!hasFocus)
                        Answer("app_pause");
                };
                break;
            case "login":
                Tasks.Start(() => Login("login_result"));
                break;
            case "switchAccount":
                Tasks.Start(() => Login("switch_account_result", ofNextAccount: true));
                break;
            case "userLogout":
                Answer("logout_result", ("result", "1"));
                break;
            case "GetDeviceInfo":
                // Whose machine it is concerns nobody: the addresses are made up.
                Answer(
                    "device_info",
                    ("device", "Desktop"),
                    ("osVersion", Environment.OSVersion.Platform.ToString()),
                    ("macaddr", "02:00:00:00:00:00"),
                    ("idfa", Guid.Empty.ToString()),
                    ("companyStr", "local"));
                break;
            case "GetDeviceNetStatus":
                Answer("device_status", ("netstatus", "wifi"));
                break;
            case "Payment_SkuDetails":
                Answer("Payment_SkuDetails", ("result", "1"), ("datalist", Products($"{arguments[0]}")), ("msg", ""));
                break;
            case "exitGame" when GameState.CurrentState <= States.PRELOAD:
                // The question has still to be loaded itself, and nothing can be lost yet.
                Main.QuitGame();
                break;
            case "exitGame":
                AskWhetherToLeave();
                break;
            case "ExitFromGame":
                Main.QuitGame();
                break;
            case "copyTextToClipboard":
                Screen.Clipboard = $"{arguments[0]}";
                break;
            case "ChangeLight":
                Rendering.Brightness = (bool)arguments[0]! ? IdleBrightness : 1;
                break;
            case "GetUserDevicePhoto":
                Answer("pick_picture", ("result", "cancel"));
                break;
            default:
                Services.Call(method, arguments);
                break;
        }
    }

    public float CallFloat(string method, int argument) => method == "GetRawInputPostin"
        ? argument switch
        {
            1 => Input.MousePosition.X,
            2 => Screen.Size.Y - Input.MousePosition.Y,
            _ => 0,
        }
        : 0;

    private static string AccountsPath => Path.Combine(Folders.Data, AccountsFile);

    private async Task Login(string answer, bool ofNextAccount = false)
    {
        try
        {
            var accounts = await OpenAccounts(ofNextAccount);
            var account = accounts[0]!;
            using var response = await http.PostAsJsonAsync("login", account);
            var ticket = await response.EnsureSuccessStatusCode().Content.ReadFromJsonAsync<JsonObject>();
            if (!TrySave(accounts))
            {
                if (answer == PlatformCallbackMessage.CALL_BACK_TYPE_LOGIN)
                    Tasks.Post(TellOfFullDisk);
                else
                    Answer(answer, Result(false));
                return;
            }

            var name = (string)account["account"]!;
            var token = (string)ticket!["token"]!;
            var known = Services.Accounts.Account = await Describe(token);
            known.Translation?.Apply();
            Answer(answer, ("result", "1"), ("code", "0"), ("tokenId", token), ("userId", name), ("userName", ""), ("userPlatformId", known.IsBound ? "0231" : "0000"));
        }
        catch (Exception e)
        {
            Log.Warn("The login service does not let the player in: " + e.GetType().Name);
            // A service that is down needs a moment; whoever asks again at once gains nothing.
            await Task.Delay(500);
            Answer(answer, ("result", "0"), ("code", "1"));
        }
    }

    private async Task<PublisherAccount> Describe(string token)
    {
        using var request = new HttpRequestMessage(HttpMethod.Get, "publisher/account") { Headers = { Authorization = new("Bearer", token) } };
        using var response = await http.SendAsync(request);
        return (response.IsSuccessStatusCode ? await response.Content.ReadFromJsonAsync<PublisherAccount>() : null) ?? PublisherAccount.Unknown;
    }

    /// <summary>The player's accounts; the first one plays.</summary>
    /// <param name="next">The next one takes its place: whoever switches comes back to the first farm in the end. There are two at least.</param>
    private async Task<JsonArray> OpenAccounts(bool next)
    {
        var accounts = File.Exists(AccountsPath) ? JsonNode.Parse(await File.ReadAllTextAsync(AccountsPath))!.AsArray() : [];
        if (accounts.Count < (next ? 2 : 1))
        {
            using var response = await http.PostAsync("login/account", null);
            accounts.Add(JsonNode.Parse(await response.EnsureSuccessStatusCode().Content.ReadAsStringAsync()));
        }

        if (next)
        {
            var last = accounts[0];
            accounts.RemoveAt(0);
            accounts.Add(last);
        }

        return accounts;
    }

    /// <summary>Whoever has the file has the farms: nobody shall play on one whose account is not kept.</summary>
    private static bool TrySave(JsonArray accounts)
    {
        var content = JsonSerializer.SerializeToUtf8Bytes(accounts);
        try
        {
            // A full disk keeps nobody from the farm that he has.
            if (!File.Exists(AccountsPath) || !File.ReadAllBytes(AccountsPath).SequenceEqual(content))
                PrivateFile.Write(AccountsPath, content, overwrite: true);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{AccountsFile} cannot be written: {e.Message}");
            return false;
        }
    }

    private static void TellOfFullDisk()
    {
        LoadingScreen.ShowLoading("");
        LoadingScreen.Inst?.ShowDiskAlert();
    }

    private static void AskWhetherToLeave() => Alert.ShowExt(LocaleMod.GetString("LeaveGame"), static answer =>
    {
        if (answer.detail == CloseEvent.CloseTypes.Yes)
            Answer("exit_game_result", ("result", "1"));
    });

    private static string Products(string ids)
    {
        var list = new JsonArray();
        foreach (var id in ids.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            if (ConfPayCharge.GetConfig("android_pid", id, out var product))
                list.Add(new JsonObject { ["productId"] = id, ["price"] = product.rmb.ToString("$0.00", CultureInfo.InvariantCulture), ["title"] = product.name, ["description"] = product.name });
        }
        return list.ToJsonString();
    }
}
