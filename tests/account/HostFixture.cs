using BrixGame;
using Stage;
using Tests.Tables;
using Tests.UI;
using Events = BrixGame.Events;

namespace Tests.Account;

/// <summary>The publisher's bridge with a host on its other side, and the screens that it talks to the player with.</summary>
public abstract class HostFixture : ScreenFixture
{
    private protected HostFixture()
    {
        GameData.Load();
        AddContent("ui-commonoper/UI-Alert.template");
        HostActivity.Current = Host;
        SDKMod.Instance.Start();
        Sdk.Init("test");
        Events.GameNet.OnConnect = new Action<string, int>((_, _) => Connections++);
        (Sdk.Uid, Sdk.Token) = ("", "");
        Frames();
    }

    private protected ScriptedHost Host { get; } = new();

    protected static PlatformSDK Sdk => PlatformSDK.Instance;

    /// <summary>How often the game has been asked to connect to its server.</summary>
    protected int Connections { get; private set; }

    public override void Dispose()
    {
        HostActivity.Current = null;
        Events.GameNet.OnConnect.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Lets the host say something, and the game hear it.</summary>
    protected void Say(string text)
    {
        HostActivity.SendMessage("PlatformCallback", text);
        Frames();
    }

    /// <summary>What the open message box says; null without one.</summary>
    protected string? Question() => Screens.IsVisible("UI-Alert")
        ? Screens.GetFrame("UI-Alert")!.SceneObject!.GetAllInChildren<Text>().Find(static text => text.SceneObject is { ActiveInHierarchy: true, Name: "Text" } && text.Content.Length > 0)?.Content
        : null;
}
