using BrixGame.Net;
using msg;

namespace BrixGame;

/// <summary>Keeps the line to the game server: opens it, notices when it breaks, and opens it again until somebody answers.</summary>
public sealed class ConnectionMod(LoginModScript login) : BrixModule
{
    /// <summary>The texts with which the server tells two players that a recovery key has exchanged their farms.</summary>
    private const int FarmIsBack = 10413, FarmIsClaimed = 10415;

    private const string Notice = "UI-Reconnect";

    /// <summary>Seconds for which an attempt waits for its answer.</summary>
    private const float Patience = 5;

    private string host = "";
    private int port;
    private bool isWanted, isOpen;
    private float nextAttempt;

    /// <summary>Whose game stands; 0 while nobody's does.</summary>
    private long player;

    public override void Start()
    {
        Events.GameNet.OnConnect += Open;
        Events.Net.OnSessionConnect += Greet;
        Events.Net.OnClose += Miss;
        Server.On<SCInitData>(_ => Functions.UI.HideUI(Notice));
        Server.On<SCLoginResult>(MakeRoom);
        // However long ago the last login was, the publisher vouches for the player anew.
        Server.On<SCRelogin>(_ => login.ConnectServer());
        Events.Game.ClearGameData += () => player = 0;
        Server.On<SCHumanLoginFinished>(Recognise);
        Server.On<SCHumanKick>(Leave);
    }

    public override void Update()
    {
        if (!isWanted || isOpen || TimeUtil.RealtimeSinceStartup < nextAttempt)
            return;

        // The attempt before this one was not answered: the player shall know what he waits for.
        Functions.UI.ShowUI(Notice);
        Try();
    }

    /// <summary>A refusal on a line that has just come back asks the player what to do: the notice would lie over that for good.</summary>
    private static void MakeRoom(SCLoginResult answer)
    {
        if (answer.ResultCode != 0)
            Functions.UI.HideUI(Notice);
    }

    private void Open(string address, int gate)
    {
        (host, port, isWanted) = (address, gate, true);
        GameConfig.IsIPv6 = address.Contains(':');
        if (isOpen)
            login.SendLoginMessage();
        else
            Try();
    }

    private void Try()
    {
        nextAttempt = TimeUtil.RealtimeSinceStartup + Patience;
        Functions.Net.Connect.SafeInvoke(host, port);
    }

    private void Greet(eSessionChannelType channel)
    {
        isOpen = true;
        login.SendLoginMessage();
    }

    /// <summary>While the line was down, a recovery key may have given the account another farm.</summary>
    private void Recognise(SCHumanLoginFinished welcome)
    {
        var isAnother = player != 0 && player != welcome.HumanId;
        player = welcome.HumanId;
        if (isAnother)
            Events.Game.onActSDKAgainLogin.SafeInvoke();
    }

    private void Miss(bool isOwnWish)
    {
        isOpen = false;
        isWanted &= !isOwnWish;
        nextAttempt = 0;
    }

    /// <summary>The server has ended the visit. Coming back is up to the player: it may be another device that he plays on now.</summary>
    private void Leave(SCHumanKick farewell)
    {
        // The server answers nobody on this line any more.
        Functions.Net.Disconnect.SafeInvoke();
        // The line may have come back only just: its notice would lie over the answer for good.
        Functions.UI.HideUI(Notice);
        var reason = int.TryParse(farewell.Reason, out var text) ? ConfStr.Get(text)?.strContent : farewell.Reason;

        // An account that has got another farm is another player from now on.
        Alert.Show(reason ?? "", text is FarmIsBack or FarmIsClaimed ? Events.Game.onActSDKAgainLogin.SafeInvoke : Events.Game.ReLoginLogicServer.SafeInvoke, true);
    }
}
