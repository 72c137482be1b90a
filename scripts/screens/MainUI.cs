using System.Globalization;
using Stage;

namespace BrixGame;

/// <summary>What the player always sees over the farm: who he is, what he owns, and the way to everything else.</summary>
[UILogicHandler(Template)]
public sealed class MainUI : UILogicBase
{
    public const string Template = "UI-Main";

    private GameLabel? name, level, coins, diamonds;
    private GameImage? face;
    private GameProgressBar? experience;
    private GameUIComponent? coin, diamond;

    private static PlayerInfo Player => PlayerInfo.Instance;

    public override void OnInit()
    {
        base.OnInit();
        AutoDestroy = false;
        name = Make<GameLabel>("Player:Name");
        face = Make<GameImage>("Player:Portrait:Window:Face");
        level = Make<GameLabel>("Player:Level:Text");
        experience = Make<GameProgressBar>("Player:Way");
        coins = Make<GameLabel>("Coins:Text");
        coin = Make<GameUIComponent>("Coins:Icon");
        diamonds = Make<GameLabel>("Diamonds:Text");
        diamond = Make<GameUIComponent>("Diamonds:Icon");
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        Events.PlayerInfoEvent.PlayerNameChange += ShowName;
        Events.PlayerInfoEvent.PlayerHeadChange += ShowPortrait;
        Events.PlayerInfoEvent.PlayerLevelChange += ShowProgress;
        Events.PlayerInfoEvent.PlayerExpChange += ShowProgress;
        Events.PlayerInfoEvent.PlayerCoinChange += ShowCoins;
        Events.PlayerInfoEvent.PlayerDiamondChange += ShowDiamonds;

        ShowName(Player.GetPlayerName());
        ShowPortrait(Player.HeadSn);
        ShowProgress(0, 0);
        ShowCoins(0, Player.GetPlayerCoin());
        ShowDiamonds(0, Player.GetPlayerDiamond());
    }

    public override void OnHide()
    {
        base.OnHide();
        Events.PlayerInfoEvent.PlayerNameChange -= ShowName;
        Events.PlayerInfoEvent.PlayerHeadChange -= ShowPortrait;
        Events.PlayerInfoEvent.PlayerLevelChange -= ShowProgress;
        Events.PlayerInfoEvent.PlayerExpChange -= ShowProgress;
        Events.PlayerInfoEvent.PlayerCoinChange -= ShowCoins;
        Events.PlayerInfoEvent.PlayerDiamondChange -= ShowDiamonds;
    }

    /// <summary>The way back leads out of the game, not out of this screen.</summary>
    public override void onClickBack(SceneObject sceneObject)
    {
    }

    private void ShowName(string text) => name?.Text = text;

    private void ShowPortrait(int sn) => face?.Sprite = Player.ConfProfilePhoto?.Icon ?? "";

    private void ShowProgress(int before, int now)
    {
        var (gathered, needed) = (Shown(PlayerProperty.EXP), Shown(PlayerProperty.MAXEXP));
        level?.Text = Write(Shown(PlayerProperty.Level));
        experience?.Value = (float)gathered / needed;
        experience?.ValueStr = needed == int.MaxValue ? "" : $"{Write(gathered)} / {Write(needed)}";
    }

    private void ShowCoins(int before, int now)
    {
        coins?.Text = Write(now);
        coin?.PlayTweenFowrard();
    }

    private void ShowDiamonds(int before, int now)
    {
        diamonds?.Text = Write(now);
        diamond?.PlayTweenFowrard();
    }

    private static int Shown(PlayerProperty property) => (int)Events.PlayerInfoEvent.GetPlayerFakeValue.SafeInvoke(property)!;

    private static string Write(int number) => number.ToString("N0", CultureInfo.InvariantCulture);
}
