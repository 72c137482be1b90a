/*
 * Tests the player's values, which exist twice: the real ones, which a notice changes at once, and
 * the shown ones, read by GetFakeData, which may lag until a reward lands on the screen. Tell
 * sends a notice as the server would, SetFakeData lets experience land, and heard collects the
 * level and coin changes that are announced. The player is a single shared instance, so the
 * constructor gives it a known start and Dispose clears it and takes the handlers away.
 */
using BrixEngine;
using BrixGame;
using msg;
using Stage;
using Events = BrixGame.Events;

namespace Tests.Account;

[Collection("stage")]
public sealed class PlayerValueTests : HostFixture
{
    private readonly List<string> heard = [];

    public PlayerValueTests()
    {
        Player.RegisteredEvent();
        Events.PlayerInfoEvent.PlayerLevelChange = new Action<int, int>((before, now) => heard.Add($"level {before} {now}"));
        Events.PlayerInfoEvent.PlayerCoinChange = new Action<int, int>((before, now) => heard.Add($"coins {before} {now}"));
        // The handlers are already in place, yet this first information must not be announced: the
        // tests expect lists without an entry for it.
        Player.SetPlayerinfo(new DHumanInfo { Level = 1, Exp = 0, Coin = 100 });
    }

    private static PlayerInfo Player => PlayerInfo.Instance;

    /// <summary>
    /// What the screen shows, as opposed to GetPlayerCoin and GetPlayerExp, which give the real
    /// values.
    /// </summary>
    private static (int Level, int Exp) Shown => ((int)Player.GetFakeData(PlayerProperty.Level), (int)Player.GetFakeData(PlayerProperty.EXP));

    public override void Dispose()
    {
        Player.ClearGameData();
        Player.UnRegisteredEvent();
        Events.PlayerInfoEvent.PlayerLevelChange.Dispose();
        Events.PlayerInfoEvent.PlayerCoinChange.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Experience_that_lands_rolls_over_as_many_levels_as_it_fills()
    {
        var (first, second) = (ConfLevel.Get(1)!.LevelExp, ConfLevel.Get(2)!.LevelExp);
        Player.SetFakeData(PlayerProperty.EXP, first - 1);
        Assert.Equal((1, first - 1), Shown);
        // SetFakeData adds to the experience shown. If the levels took 10 and 20, 9 would be there
        // and 26 would land: 35 fills both and leaves 5 at level 3. The rise is announced once,
        // from 1 to 3, not level by level.
        Player.SetFakeData(PlayerProperty.EXP, 1 + second + 5);

        Assert.Equal((3, 5), Shown);
        Assert.Equal(["level 1 3"], heard);
    }

    [Fact]
    public void Nobody_rises_beyond_the_last_level()
    {
        Player.SetFakeData(PlayerProperty.EXP, int.MaxValue - 1);
        // The rise ends at the first level without a row in the table, and the experience left
        // over stays there.
        Assert.Null(ConfLevel.Get(Shown.Level));
        Assert.True(Shown.Exp > 0);
    }

    [Fact]
    public void A_notice_without_a_reason_is_shown_at_once_and_others_when_they_land()
    {
        Tell(new DHumanInfo { Coin = 90 }, EChangeReason.None);
        // With a reason, the real values change at once, but neither the coins are announced nor
        // the experience shown, because nothing has landed yet.
        Tell(new DHumanInfo { Coin = 95, Exp = 4 }, EChangeReason.Farm);
        Assert.Equal(["coins 100 90"], heard);
        Assert.Equal((95, 4, (1, 0)), (Player.GetPlayerCoin(), Player.GetPlayerExp(), Shown));

        Tell(new DHumanInfo { Level = 2, Exp = 0 }, EChangeReason.None);
        Assert.Equal((2, 0), Shown);
        Assert.Equal("level 1 2", heard[^1]);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    public void Experience_that_overtakes_a_flight_brings_the_level_that_was_on_its_way(int level)
    {
        // Level 2 is now real but not shown. The next notice has no reason and shows everything at
        // once, so the rise must be measured from the shown level 1. Measured from the real one,
        // the case of level 2 would announce nothing.
        Tell(new DHumanInfo { Level = 2, Exp = 1 }, EChangeReason.Farm);
        Tell(new DHumanInfo { Level = level, Exp = 3 }, EChangeReason.None);

        Assert.Equal((level, 3), Shown);
        Assert.Equal([$"level 1 {level}"], heard);
    }

    [Fact]
    public void Nothing_of_a_player_is_left_for_the_next_one()
    {
        Player.GranaryDepotItemChange(new SCDepotItemChange { AddList = [new DItem { Id = 101, Num = 5 }] });
        Player.OnSCDepotNumberChange(new SCDepotNumberChange { BuildSn = 1003, CurrNum = 5, MaxNum = 50 });
        // The sound setting is kept for each Uid: bertha starts with sound although anna has
        // turned it off, and anna finds hers again after the clearing.
        Sdk.Uid = "anna";
        SetUpUtils.Set_OpenSoundEffect(false);
        Assert.Equal((5, 50, false), (Player.GetItemCountBySnFromGranary(101), Player.GranaryDepotMaxCount, SetUpUtils.IsOpenSoundEffect()));

        Events.Game.ClearGameData.SafeInvoke();
        Sdk.Uid = "bertha";
        Assert.Equal((0, 0, true), (Player.GetItemCountBySnFromGranary(101), Player.GranaryDepotMaxCount, SetUpUtils.IsOpenSoundEffect()));
        Assert.Equal((0, "", true), (Player.GetPlayerCoin(), Player.GetPlayerName(), Player.CheckHumanInfoIsNull));

        Sdk.Uid = "anna";
        Assert.False(SetUpUtils.IsOpenSoundEffect());
    }

    [Fact]
    public void A_volume_is_heard_at_once_and_kept_for_the_next_start()
    {
        GameSoundMod.Start();
        SettingMod.Instance.Start();
        Events.Setting.OnActVolumeAdjustMent.SafeInvoke(Events.SETTING_PARAM.Key_Sound, 0.3f);
        Assert.Equal(0.3f, EngineDelegateCore.MaxSoundVolume);

        SettingMod.Instance.Dispose();
        // The volume is looked for in the preferences only after Dispose, while the sound itself
        // had to change before it.
        Assert.Equal(0.3f, Preferences.GetFloat(nameof(Events.SETTING_PARAM.Key_Sound)));
        Events.Setting.OnActVolumeAdjustMent -= GameSoundMod.OnActVolumeAdjustMent;
        EngineDelegateCore.MaxSoundVolume = 0.8f;
    }

    [Fact]
    public void The_language_to_translate_into_follows_the_players_nation()
    {
        Tell(new DHumanInfo { Nation = 1 }, EChangeReason.None);
        Assert.Equal("zh", Player.GetNationTranslate());

        // The second nation comes to the same player, so a language remembered from the first
        // would be found out here.
        Tell(new DHumanInfo { Nation = 2 }, EChangeReason.None);

        Assert.Equal("en", Player.GetNationTranslate());
    }

    private static void Tell(DHumanInfo change, EChangeReason reason) => Player.HumanInfoChg(new SCHumanInfoChange { HumanInfo = change, Reason = reason });
}
