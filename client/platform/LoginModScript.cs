using BrixEngine;
using BrixGame.Events;
using BrixGame.Net;
using msg;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>
/// Takes the player from the loading screen into the game: the publisher's login, the game server's, and both anew after a
/// logout or a change of accounts. The scripts add it to the modules and open the connection.
/// </summary>
[ForScripts]
public sealed class LoginModScript : BrixModule
{
    private const int AlertOnTop = 9999;
    private const int AlertOrder = 8002;
    private const float LeaveSeconds = 0.2f;

    /// <summary>Screens that stay open when the account changes.</summary>
    private readonly List<string> ExcludeFramName = [];

    public override void Start()
    {
        base.Start();
        MsgHandler.Reg(MsgDef.SCLoginResult, onSCLoginResult);
        MsgHandler.Reg(MsgDef.SCHumanLoginFinished, onSCHumanLoginFinished);
        MsgHandler.Reg(MsgDef.SCPing, onSCPing);
        Game.ClearGameData += ClearGameData;
        Game.ReLoginLogicServer += ReLoginLogicServer;
        Game.OnActSDKSwitchAccount += OnActSDKswitchAccount;
        Game.onActSDKAgainLogin += onActSDKAgainLogin;
        Functions.Net.RestartLogin += ReLoginLogicServer;
    }

    public override void Dispose()
    {
        base.Dispose();
        MsgHandler.UnReg(MsgDef.SCLoginResult, onSCLoginResult);
        MsgHandler.UnReg(MsgDef.SCHumanLoginFinished, onSCHumanLoginFinished);
        MsgHandler.UnReg(MsgDef.SCPing, onSCPing);
        Game.ClearGameData -= ClearGameData;
        Game.ReLoginLogicServer -= ReLoginLogicServer;
        Game.OnActSDKSwitchAccount -= OnActSDKswitchAccount;
        Game.onActSDKAgainLogin -= onActSDKAgainLogin;
        Functions.Net.RestartLogin -= ReLoginLogicServer;
    }

    public override void OnStateChange()
    {
        base.OnStateChange();
        if (GameState.CurrentState == States.NORMAL)
            ConnectServer();
        // Behind the loading the player logs in anew, which the server hears only on a new line.
        else if (GameState.CurrentState == States.PRELOAD && NetworkClient.Instance.Started)
            NetworkClient.Instance.Leave();
        else if (GameState.CurrentState is States.LOGIN or States.SWITCHACCOUNT)
            Leave(static () => GameState.EnterState(States.NORMAL));
    }

    /// <summary>Starts the publisher's login in the next frame, once however often it is called in this one.</summary>
    public void ConnectServer()
    {
        PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.SDK_Login, PMLQ_DETAIL.begin, "");
        Common.NextFrameExecute += PlatformSDK.Instance.Login;
    }

    /// <summary>Shows the game server who wants to play. Called once the connection stands.</summary>
    public void SendLoginMessage()
    {
        var sdk = PlatformSDK.Instance;
        Functions.Net.Send.SafeInvoke(new CSLogin
        {
            Version = GameConfig.VERSION_CODE,
            Account = sdk.Uid,
            Token = sdk.Token,
            Config = sdk.DClientLocatConfig,
            Password = SDKConfig.LoginPassword,
        });
    }

    public void onSCLoginResult(object message)
    {
        var result = (SCLoginResult)message;
        if (result.ResultCode == 0)
            return;

        var text = (result.ResultCode > 0 ? ConfStr.Get(result.ResultCode)?.strContent : null) ?? result.ResultReason ?? "";
        Alert.SetAlertOrder(AlertOnTop);
        if (result.IsNeedQuit)
            Alert.Show(text, Quit, true, "", "UI-Alert");
        else
        {
            Alert.SetbtnShowText(LocaleMod.GetString("Leave"), "", LocaleMod.GetString("TryAgain"));
            Alert.ShowExt(text, AnswerRefusal, false, "", "UI-Alert");
        }
    }

    public void onSCHumanLoginFinished(object message)
    {
        var finished = (SCHumanLoginFinished)message;
        // The line may have broken, and come back with better news, while the player still read why he was not let in.
        Alert.Withdraw(AnswerRefusal, Quit);
        SDKMod.Instance.Forgive();
        PlayerInfo.Instance.HumanId = finished.HumanId;
        PlayerInfo.Instance.IsNewAccount = finished.IsNewAccount;
        // Until now nobody knew whose switches count.
        if (!SetUpUtils.IsOpenMusic())
            SetUpUtils.LogicBGMusic(false);
        else if (!BrixRoot.Scene.BackMusic && EngineDelegateCore.MaxBGMVolume > 0)
            SetUpUtils.LogicBGMusic(true);
        Functions.Net.Send.SafeInvoke(new CSChargeCallbackUrl());
        Functions.Net.Send.SafeInvoke(new CSInitData());
        TimeUtil.SynchronizeServerTime(finished.TimeStamp);
        PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.Local_Res_Load, PMLQ_DETAIL.begin, "");
    }

    public void onSCPing(object message)
    {
    }

    public void ClearGameData()
    {
    }

    public void ReLoginLogicServer() => ConnectServer();

    public void OnActSDKswitchAccount() => sdkSwitchAccount(false);

    public void onActSDKAgainLogin() => sdkSwitchAccount(true);

    protected override bool EnableInCurrentState() => GameState.CurrentState == States.NORMAL;

    private void AnswerRefusal(CloseEvent close)
    {
        Alert.RevertBtnText();
        if (close.detail != CloseEvent.CloseTypes.Yes)
        {
            Quit();
            return;
        }
        Alert.SetAlertOrder(AlertOrder);
        // The token may be what was refused.
        ConnectServer();
    }

    private static void Quit()
    {
        Alert.SetAlertOrder(AlertOrder);
        Main.QuitGame();
    }

    /// <summary>Leaves the present player's game and starts the road into another one's.</summary>
    /// <param name="isGoogleAccountSwith">True to log in with the publisher anew; false when it has changed the account already.</param>
    private void sdkSwitchAccount(bool isGoogleAccountSwith) => Leave(() => EnterAnew(isGoogleAccountSwith));

    /// <summary>Covers the present player's game, takes it down, and goes on.</summary>
    private void Leave(Action then)
    {
        if (ExcludeFramName.Count == 0)
            ExcludeFramName.Add(LoadingScreen.Template);

        // The cover comes first: by it the screens know why they are closed.
        LoadingScreen.ShowLoading("");
        LoadingScreen.SetProgress(0);
        // Hiding its screen is not enough: a question whose answer led here has closed it already, and others wait behind that.
        Alert.Forget();
        FrameMgr.Instance.HideAllFramesEx(ExcludeFramName, true);
        TimerMod.SetTimeout(() =>
        {
            Building.ClearAllBuilding();
            NetworkClient.Instance.Leave();
            Game.ClearGameData.SafeInvoke();
            then();
        }, LeaveSeconds, loop: false, canPause: false);
    }

    private void EnterAnew(bool withNewLogin)
    {
        if (withNewLogin)
        {
            PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.CUSTOM_EVENT, "SDK切换账号-google", "重新登陆");
            ConnectServer();
            return;
        }

        PlatformSDK.Instance.CurLoginAccountType = LOGIN_ACCOUNT_TYPE.FB;
        PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.CUSTOM_EVENT, "SDK切换账号-FB", "重新链接服务器");
        GameNet.OnConnect.SafeInvoke(GameConfig.serverIP, GameConfig.serverPort);
    }
}
