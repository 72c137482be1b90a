namespace BrixGame;

/// <summary>The steps on the player's way into the game, as the publisher counts them.</summary>
public enum PMLQ_ACT_ID
{
    Check_Res_Update = 101,
    Net_Res_DownLoad = 102,
    Local_Res_PreLoad = 103,
    SDK_Login = 104,
    SDK_Login_Again = 105,
    Net_Connect = 106,
    Local_Res_Load = 107,
    Enter_Game = 108,
    CUSTOM_EVENT = 109,
    GATHER_PAY_INFO = 110,
    OPEN_GAME_PAY_UI = 111,
    OPEN_GAME_GIFT_BAG_UI = 112,
    SDK_PAY_CALL_RESULT = 113,
    SDK_INIT_RESULT = 114,
    DOWNRES_NET_ERROR = 115,
}
