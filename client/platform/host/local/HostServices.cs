/*
 * Takes the host calls by name and hands each to the part that serves it: account pages, till,
 * friends, voice or reminders. The parts that need the publisher share one PublisherLine, made in
 * the constructor. Answers do not come back from Call; they are sent to the game as callbacks,
 * some of them later by the part itself.
 */
using static BrixGame.HostAnswers;

namespace BrixGame;

/// <summary>What the publisher offers a player who is logged in, by the names of the calls that ask for it.</summary>
internal sealed class HostServices
{
    private readonly Checkout checkout;
    private readonly SocialPlatform platform;
    private readonly VoiceRecorder recorder;
    private readonly VoicePlayer player;
    private readonly Reminders reminders = new();

    /// <param name="logIn">Logs in anew; with true, as the next account of this device.</param>
    public HostServices(Uri servers, Action<bool> logIn)
    {
        var publisher = new PublisherLine(servers);
        Accounts = new AccountCentre(publisher, logIn);
        checkout = new Checkout(publisher);
        platform = new SocialPlatform(publisher);
        recorder = new VoiceRecorder(publisher);
        player = new VoicePlayer(publisher);
    }

    public AccountCentre Accounts { get; }

    public void Call(string method, ReadOnlySpan<object?> arguments)
    {
        // A branch needs the right name and also the right number and types of arguments; a call
        // that fits none is dropped in silence. The span is copied into an array because a span
        // cannot be part of a tuple.
        switch (method, arguments.ToArray())
        {
            // The role is the fifth argument. It is kept because the recovery key on the help page
            // is made from it.
            case ("setGameInfo", [_, _, _, _, string role, ..]):
                Accounts.Role = role;
                break;
            case ("userAccount", _):
                Accounts.Show();
                break;
            case ("ServiceQuestion", _):
                Accounts.ShowHelp();
                break;
            case ("setPurchaseInfo", [string price, string currency, string name, string product, _, _, string deliverUrl, ..]):
                checkout.Offer(product, name, $"{price} {currency}", deliverUrl);
                break;
            // The name goes along with the request, and whoPlay is true only for
            // "FB_GetFriendList".
            case ("FB_GetFriendList" or "FB_GetFriendList_invitable", _):
                platform.ListFriends(method, whoPlay: method == "FB_GetFriendList");
                break;
            // The answer's type is the call's own name, so the game can tell next from previous.
            case ("FB_GetFriendList_next" or "FB_GetFriendList_previous", _):
                // Every list fits on its first page.
                Answer(method, Result(true), ("msg", ""), ("datalist", "{\"data\": []}"));
                break;
            case ("Friend_Invitation", [string title, string message, string ids]):
                SocialPlatform.Invite(title, message, ids);
                break;
            case ("FBTextShare", [string title, string content, ..]):
                SocialPlatform.Share(title, content);
                break;
            case ("FBPhotoShare", [string picture]):
                SocialPlatform.Share(LocaleMod.GetString("HostShare"), Path.GetFileName(picture));
                break;
            case ("StartRecordVoice", [string user, _]):
                // The microphone would hear it.
                player.Stop();
                recorder.Start(user);
                break;
            // Compared as text: "0" gives false, and "1" or another text gives true.
            case ("EndRecordVoice", [string cancel]):
                recorder.End(cancel != "0");
                break;
            case ("PlayVoice", [string key]):
                player.Play(key);
                break;
            case ("StopVoice", _):
                player.Stop();
                break;
            case ("SetRecordVolume", [float volume]):
                player.Volume = volume;
                break;
            case ("AddNotification", [string title, string message, int seconds, int repeatSeconds, ..]):
                reminders.Add(title, message, seconds, repeatSeconds);
                break;
            case ("ClearNotification", _):
                reminders.Clear();
                break;
            // The bucket is skipped, so the key alone names the file. The copying is done before
            // the answer is sent, and a failed copy is answered with "0".
            case ("UploadUserFile", [_, string key, string file, bool append]):
                Answer("upload_file", ("key", key), Result(CloudFiles.Store(key, file, append)));
                break;
            case ("DownloadUserFile", [_, string key, string file]):
                Answer("download_file", ("key", key), Result(CloudFiles.Fetch(key, file)));
                break;
        }
    }
}
