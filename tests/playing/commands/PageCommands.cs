using System.Globalization;
using System.Text.RegularExpressions;
using BrixEngine;
using BrixGame;
using msg;
using Stage;

namespace Tests.Playing;

/// <summary>What plays need of the player's pages: their texts, their sounds, and the key to a farm.</summary>
internal sealed class PageCommands(PlaySession session)
{
    /// <summary>Canvas units by which a text may be larger than its place: lines have room above and below their letters.</summary>
    private const float Slack = 10;

    private string recoveryKey = "";

    /// <summary>Takes a picture of a screen at rest. No text in it may be a bare key, or cut off unless its object is named here.</summary>
    [Command(2, 3)]
    public void Look(PlayLine line)
    {
        session.WaitFor(line, () => ScenePlace.Find(line.Words[0]) is not null, static () => "it did not come");
        session.Wait(0.5f);
        session.Shoot($"pictures/{line.Words[1]}.png");
        foreach (var text in ScenePlace.Find(line.Words[0])!.GetAllInChildren<Text>())
        {
            if (FaultOf(text, mayEndEarly: text.SceneObject.Name == line.Words.ElementAtOrDefault(2)) is { } fault)
                throw line.Fault($"{text.SceneObject.Path} \"{text.Content}\" {fault}");
        }
    }

    /// <summary>Chooses the language before the game starts.</summary>
    [Command(1)]
    public void Language(PlayLine line) => SettingMod.Instance.SetSelectLanguageSn(line.Words[0]);

    /// <summary>Lets the server tell a line of another player, with a button that carries a message of that id.</summary>
    [Command(2)]
    public void Beckons(PlayLine line)
    {
        var (village, button) = (session.Village, new DButton { Name = "Come", MsgId = (int)line.Value(1) });
        var said = new DChatInfo
        {
            HumanId = village.FarmOf(line.Words[0]).Id,
            HumanName = line.Words[0],
            HumanPhoto = 2,
            Content = line.Text,
            Chattime = village.Server.Clock.Now,
            Click = button,
        };
        village.Server.Online.First().Tell(new SCChatMsg { InfosList = [said] });
        session.Wait(0.3f);
    }

    /// <summary>Switches the music off for this account, as a script may.</summary>
    [Command(0)]
    public void Mute(PlayLine line) => SetUpUtils.Set_OpenMusic(false);

    /// <summary>The music must be playing at this volume.</summary>
    [Command(1)]
    public void Music(PlayLine line)
    {
        var heard = BrixRoot.Scene.BackMusic is { IsPlaying: true, IsMuted: false } source ? source.Volume : 0;
        if (Math.Abs(heard - line.Value(0)) > 0.06f)
            throw line.Fault($"it is heard at {heard.ToString(CultureInfo.InvariantCulture)}");
    }

    /// <summary>Waits until a picture is grey ("yes"), or has its colours ("no").</summary>
    [Command(2)]
    public void Grey(PlayLine line)
    {
        session.WaitFor(line, () => IsGrey() == (line.Words[1] == "yes"), () => "it is not so");

        bool? IsGrey() => ScenePlace.Find(line.Words[0])?.Get<LazyLoadImage>() is { } image ? image.Material?.Shader.Name.Contains("Gray") == true : null;
    }

    /// <summary>Waits until a picture is shown: by its name, or "web" for one that was downloaded.</summary>
    [Command(2)]
    public void Shows(PlayLine line)
    {
        session.WaitFor(line, () => Shown() == line.Words[1], () => $"it shows {Shown()}");

        string? Shown() => ScenePlace.Find(line.Words[0]) switch
        {
            { } thing when thing.Get<LazyLoadImage>() is { } image => image.Sprite?.Texture.Name == "portrait" ? "web" : image.SpriteName,
            var thing => thing?.Get<SpriteRenderer>()?.Sprite?.Name,
        };
    }

    /// <summary>Notes the key that the help page shows, types it, or lets another player claim the farm with it.</summary>
    [Command(1)]
    public void Recovery(PlayLine line)
    {
        if (line.Words[0] == "note")
            recoveryKey = Regex.Match(ScenePlace.Find("UI-HostSheet/Sheet/Text")!.Get<Text>()!.Content, @"\d+-\w+").Value;
        else if (line.Words[0] == "type")
            session.Hand.Events.Type(recoveryKey);
        else
            session.Village.Other(line.Words[0], () => session.Frame()).Tell(new CSHumanFindKey { FindKey = recoveryKey });
        session.Frame();
    }

    /// <summary>The device loses the file of the account's store.</summary>
    [Command(0)]
    public void Mislay(PlayLine line) => File.Delete(GamePrefs.GetInstance(PlatformSDK.Instance.Uid).GetFilePath());

    [Command(1)]
    public void Focus(PlayLine line)
    {
        Screen.TellFocus(line.Words[0] == "on");
        session.Frame();
    }

    [Command(1)]
    public void Minimized(PlayLine line)
    {
        Screen.TellMinimized(line.Words[0] == "on");
        session.Frame();
    }

    private static string? FaultOf(Text text, bool mayEndEarly)
    {
        if (LocaleMod.localeValues.TryGetValue(text.Content, out var words) && words != text.Content)
            return "is a bare key";

        var room = text.SceneObject.Rect!.Size;
        var isCut = text.Wraps ? text.PreferredHeight > room.Y + Slack : text.PreferredWidth > room.X + 1;

        // Where pictures stand for all letters, the letters take no room.
        return isCut && !(mayEndEarly && text.Truncates) && text.Content.Length > 0 && text is not AdvancedText { OnlyImage: true } ? "does not fit" : null;
    }
}
