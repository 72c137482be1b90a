/*
 * Stores the logged-in player's record, merges the server's changes into it and raises events for
 * what changed. SetPlayerinfo has to supply the record first; until then changes are dropped and
 * the getters give defaults. RegisteredEvent connects the getters and the message handlers, after
 * which HumanInfoChg passes notices to UpdateDHumanInfo. That method updates the record in any
 * case, but lets level and experience through to the shown copy just for changes without a reason.
 * ClearGameData returns to the state before login.
 */
using System.Globalization;
using BrixGame.Events;
using msg;
using Utils;

namespace BrixGame;

/// <summary>
/// The player's data as the server last told them, with a copy of four values that is shown: it moves when a reward lands
/// on the screen, not when the server reports it.
/// </summary>
[ForScripts]
public sealed partial class PlayerInfo : Singleton<PlayerInfo>
{
    /// <summary>
    /// These two numbers are compared with BuildSn to tell which depot a capacity notice is about.
    /// </summary>
    private const int GoodsDepot = 1004;
    private const int Granary = 1003;

    /// <summary>
    /// Null before SetPlayerinfo and after ClearGameData, so readers have to allow for a missing
    /// record.
    /// </summary>
    private DHumanInfo? mDHumanInfo;
    /// <summary>
    /// Just Exp, Level, Coin and Diamond are filled here; names, accounts and the rest are read
    /// from mDHumanInfo.
    /// </summary>
    private DHumanInfo mFakeDHumanInfo = new();
    private bool isInitEvent;
    /// <summary>
    /// The nation that TranslateKey was looked up for. It lets GetNationTranslate notice that the
    /// nation has changed.
    /// </summary>
    private int translatedNation = -1;
    private string TranslateKey = "";

    /// <summary>Means that no neighbour is visited.</summary>
    public static long InvalidNeighborId { get; set; } = -1;

    /// <summary>
    /// Separate from the record's Id: merging a change sets that one and leaves this as it is. The
    /// publisher is told this number.
    /// </summary>
    public long HumanId { get; set; } = -1;

    /// <summary>The login has made this account just now.</summary>
    public bool IsNewAccount { get; set; }

    /// <summary>The publisher knows who plays.</summary>
    public bool IsSetGameInfo { get; set; }

    public long NeighborId { get; set; } = -1;

    public bool NeighIsNeedShipHelp { get; set; }

    public bool CheckHumanInfoIsNull => mDHumanInfo is null;

    public string? FacebookId => mDHumanInfo?.FacebookId;

    public bool ISFBBinding => !string.IsNullOrEmpty(FacebookId);

    public string FaceBookHeadUrl => mDHumanInfo?.Facebookurl ?? "";

    public string FaceBookUserName => mDHumanInfo?.FacebookName ?? "";

    public string? GoogleId => mDHumanInfo?.GoogleplayId;

    public string GoogleUserName => mDHumanInfo?.GoogleplayName ?? "";

    public bool IsGoogleBingding => !string.IsNullOrEmpty(GoogleId);

    /// <summary>
    /// True for a player who has a Facebook account bound but is logged in by another kind of
    /// account.
    /// </summary>
    public bool IsAlertChangeFBAccountLogin => ISFBBinding && PlatformSDK.Instance.CurLoginAccountType != LOGIN_ACCOUNT_TYPE.FB;

    /// <summary>
    /// Without a record, portrait 1 and nation 1 are assumed, so the configuration lookups below
    /// still have a key.
    /// </summary>
    public int HeadSn => mDHumanInfo?.HeadSn ?? 1;

    public int Nation => mDHumanInfo?.Nation ?? 1;

    /// <summary>
    /// A missing record or a record without a gender counts as a man.
    /// </summary>
    public bool IsMan => mDHumanInfo is not { HasGender: true } human || GetIsMan(human.Gender);

    public ConfState? ConfState => ConfState.Get(Nation);

    public ConfProfilePhoto? ConfProfilePhoto
    {
        get
        {
            // A portrait number without a configuration row is logged and gives null, which
            // callers must handle.
            var photo = ConfProfilePhoto.Get(HeadSn);
            if (photo is null)
                SDKUtils.SDKDebug("获取玩家头像失败", $"mDHumanInfo.HeadSn = {HeadSn}");
            return photo;
        }
    }

    public static bool GetIsMan(int gender) => gender == 0;

    public int GetPlayerLevel() => mDHumanInfo?.Level ?? 0;

    /// <summary>What was gathered within the present level.</summary>
    public int GetPlayerExp() => mDHumanInfo?.Exp ?? 0;

    /// <summary>What the present level takes.</summary>
    public int GetPlayerExpMax() => mDHumanInfo is null ? 1 : ExpOf(mDHumanInfo.Level);

    public int GetPlayerCoin() => mDHumanInfo?.Coin ?? 0;

    public int GetPlayerDiamond() => mDHumanInfo?.Diamond ?? 0;

    public string GetPlayerName() => mDHumanInfo?.Name ?? "";

    public long GetLeagueID() => mDHumanInfo?.LeagueId ?? 0;

    public bool GetRaiseflag() => mDHumanInfo?.Raiseflag ?? false;

    public void SetRaiseflag(bool raised)
    {
        if (mDHumanInfo is not null)
            mDHumanInfo.Raiseflag = raised;
    }

    /// <summary>The product's number in the shop of this platform.</summary>
    public string GetPayPId(ConfPayCharge row) => row.android_pid;

    /// <summary>The mark of the language that the player's nation speaks; empty while it is unknown.</summary>
    public string GetNationTranslate()
    {
        // An empty mark is not treated as cached, so a failed lookup is tried again at the next
        // call.
        if (TranslateKey.Length > 0 && translatedNation == Nation)
            return TranslateKey;

        translatedNation = Nation;
        // The state's language column must hold a whole number, which is the key into
        // ConfLanguage. A missing state, other text or an unknown number ends in an empty mark.
        TranslateKey = ConfState is { } state && int.TryParse(state.language, CultureInfo.InvariantCulture, out var language)
            ? ConfLanguage.Get(language)?.mark ?? ""
            : "";
        return TranslateKey;
    }

    /// <summary>Whether the player shall be reminded at this level to bind an account.</summary>
    public bool IsTriggerBindFBAlert(int level)
    {
        if (ISFBBinding || ConfParam.Get("Facebook_Dawn") is not { } levels)
            return false;

        // The parameter is a list of levels separated by commas. With "5,10,15" and level 10 the
        // second piece matches and the third is not read. A piece that is not a whole number
        // throws if it is reached.
        foreach (var piece in levels.value.Split(','))
            if (int.Parse(piece, CultureInfo.InvariantCulture) == level)
                return true;
        return false;
    }

    /// <summary>Takes the record of the player who has logged in.</summary>
    public void SetPlayerinfo(DHumanInfo record)
    {
        // The record is kept by reference, so later merges write into the object that was passed
        // in.
        mDHumanInfo = record;
        // A separate object is needed here: sharing the record would make the shown values jump as
        // soon as the server reports a change.
        mFakeDHumanInfo = new DHumanInfo { Exp = record.Exp, Level = record.Level, Coin = record.Coin, Diamond = record.Diamond };
        UnRegisterCapacities();
        // This reads mDHumanInfo, so it has to follow the assignment above.
        SetSDKGameInfo();
    }

    /// <summary>Merges a change. One without a reason is shown at once; for others the reward on its way to the screen moves the shown values.</summary>
    public void UpdateDHumanInfo(DHumanInfo change, EChangeReason reason)
    {
        // A notice that overtakes the first record has nothing to change; the record that follows holds it already.
        if (mDHumanInfo is not { } human)
            return;

        // Only level, experience, coins and diamonds depend on this; the other fields are merged
        // the same way for any reason.
        var isShownNow = reason == EChangeReason.None;
        // The Has flags tell a field that was sent from one that was left out, so a partial change
        // does not overwrite the rest with defaults.
        if (change.HasId)
            human.Id = change.Id;
        if (change.HasName)
        {
            human.Name = change.Name;
            PlayerInfoEvent.PlayerNameChange.SafeInvoke(human.Name);
        }
        if (change.HasNation)
        {
            human.Nation = change.Nation;
            PlayerInfoEvent.PlayerNationChange.SafeInvoke(human.Nation);
        }
        MergeAccounts(human, change);
        if (change.HasGender)
        {
            human.Gender = change.Gender;
            PlayerInfoEvent.PlayerGenderChange.SafeInvoke(human.Gender);
        }
        // The picture's address and the portrait number raise the same event. A change with both
        // raises it twice, the first time with the number held before the merge.
        if (change.HasFacebookurl)
        {
            human.Facebookurl = change.Facebookurl;
            PlayerInfoEvent.PlayerHeadChange.SafeInvoke(human.HeadSn);
        }
        if (change.HasHeadSn)
        {
            human.HeadSn = change.HeadSn;
            PlayerInfoEvent.PlayerHeadChange.SafeInvoke(human.HeadSn);
        }
        MergeProgress(human, change, isShownNow);
        MergePurse(human, change, isShownNow);
        if (change.HasRaiseflag)
            human.Raiseflag = change.Raiseflag;
        if (change.HasLeagueId)
        {
            var before = human.LeagueId;
            human.LeagueId = change.LeagueId;
            PlayerInfoEvent.PlayerLeagueChange.SafeInvoke(before, human.LeagueId);
        }
        // A player may get a name only after login, and the report that waits for one is sent from
        // here. It comes after the merges, so it tells the new level.
        if (change.HasName && human.Name.Length > 0)
            SetSDKGameInfo();
    }

    public void HumanInfoChg(object message)
    {
        var notice = (SCHumanInfoChange)message;
        if (notice.HumanInfo is { } change)
            UpdateDHumanInfo(change, notice.Reason);
    }

    /// <summary>Tells the publisher who plays: a new player once, every player once a login.</summary>
    public void SetSDKGameInfo()
    {
        // Without a name field or a server id nothing is told and both flags stay as they are, so
        // a later call can still report.
        if (mDHumanInfo is not { HasName: true } human || string.IsNullOrEmpty(GameConfig.serverID))
            return;

        if (IsNewAccount)
        {
            IsNewAccount = false;
            Tell(1);
        }
        // Type 1 goes out even if the name is empty, but type 2 waits for a real one. A new
        // account with an empty name therefore sends 1 now, and 2 when UpdateDHumanInfo brings the
        // name.
        if (human.Name.Length > 0 && !IsSetGameInfo)
        {
            Tell(2);
            IsSetGameInfo = true;
        }

        void Tell(int type) => PlatformSDK.Instance.SetGameInfo(
            type, human.Name, HumanId.ToString(CultureInfo.InvariantCulture), human.Level.ToString(CultureInfo.InvariantCulture), "0", GameConfig.serverID, GameConfig.serverName);
    }

    /// <summary>Forgets the player: another one may log in.</summary>
    public void ClearGameData()
    {
        // Lowering this lets the next login be reported again.
        IsSetGameInfo = false;
        IsNewAccount = false;
        mDHumanInfo = null;
        mFakeDHumanInfo = new DHumanInfo();
        // Emptying the key forces a new lookup, even if the next player has the same nation.
        TranslateKey = "";
        ClearDepots();
        AdUtil.ClearGameData();
    }

    public void RegisteredEvent()
    {
        // A second call would subscribe the handlers twice, and each server notice would then be
        // merged twice.
        if (isInitEvent)
            return;

        isInitEvent = true;
        PlayerInfoEvent.GetPlayerExp += GetPlayerExp;
        PlayerInfoEvent.GetPlayerExpMax += GetPlayerExpMax;
        PlayerInfoEvent.GetPlayerLevel += GetPlayerLevel;
        PlayerInfoEvent.GetPlayerCoin += GetPlayerCoin;
        PlayerInfoEvent.GetPlayerDiamond += GetPlayerDiamond;
        PlayerInfoEvent.GetPlayerName += GetPlayerName;
        // The getters above serve the server's values; this pair serves the shown copy.
        PlayerInfoEvent.SetPlayerFakeValue += SetFakeData;
        PlayerInfoEvent.GetPlayerFakeValue += GetFakeData;
        PlayerInfoEvent.GetNation += GetNationTranslate;
        MsgHandler.Reg(MsgDef.SCHumanInfoChange, HumanInfoChg);
        MsgHandler.Reg(MsgDef.SCDepotNumberChange, OnSCDepotNumberChange);
        Game.ClearGameData += ClearGameData;
        Depot.GetItemCountBySnFromGranary += GetItemCountBySnFromGranary;
        Depot.GetItemCountBySnFromGoods += GetItemCountBySnFromGoods;
    }

    /// <summary>The item counts of the depots stay served.</summary>
    public void UnRegisteredEvent()
    {
        if (!isInitEvent)
            return;

        isInitEvent = false;
        PlayerInfoEvent.GetPlayerExp -= GetPlayerExp;
        PlayerInfoEvent.GetPlayerExpMax -= GetPlayerExpMax;
        PlayerInfoEvent.GetPlayerLevel -= GetPlayerLevel;
        PlayerInfoEvent.GetPlayerCoin -= GetPlayerCoin;
        PlayerInfoEvent.GetPlayerDiamond -= GetPlayerDiamond;
        PlayerInfoEvent.GetPlayerName -= GetPlayerName;
        PlayerInfoEvent.SetPlayerFakeValue -= SetFakeData;
        PlayerInfoEvent.GetPlayerFakeValue -= GetFakeData;
        PlayerInfoEvent.GetNation -= GetNationTranslate;
        // From here on server notices no longer reach the record, which keeps its last values.
        MsgHandler.UnReg(MsgDef.SCHumanInfoChange, HumanInfoChg);
        MsgHandler.UnReg(MsgDef.SCDepotNumberChange, OnSCDepotNumberChange);
        Game.ClearGameData -= ClearGameData;
    }

    /// <summary>
    /// Account fields are merged without raising an event.
    /// </summary>
    private static void MergeAccounts(DHumanInfo human, DHumanInfo change)
    {
        if (change.HasFacebookId)
            human.FacebookId = change.FacebookId;
        if (change.HasFacebookName)
            human.FacebookName = change.FacebookName;
        if (change.HasGoogleplayId)
            human.GoogleplayId = change.GoogleplayId;
        if (change.HasGoogleplayName)
            human.GoogleplayName = change.GoogleplayName;
    }

    /// <summary>
    /// Level goes before experience, because experience is counted within the level and ExpOf needs
    /// the right one.
    /// </summary>
    private void MergeProgress(DHumanInfo human, DHumanInfo change, bool isShownNow)
    {
        if (change.HasLevel && change.Level != human.Level)
        {
            var before = human.Level;
            human.Level = change.Level;
            // The shown level can lag behind the record. With 5 in the record, 4 on the screen and
            // a change to 6, the event tells of a step from 4 to 6. With a reason nothing is shown
            // here, and SetFakeData raises the level when the reward lands.
            if (isShownNow)
                ShowLevel(Math.Min(before, mFakeDHumanInfo.Level), change.Level);
            // Logged as soon as the server reports the level, whether or not the screen shows it
            // yet.
            AdUtil.LogLevel(change.Level);
        }
        if (change.HasExp && change.Exp != human.Exp)
        {
            var before = human.Exp;
            human.Exp = change.Exp;
            if (!isShownNow)
                return;
            // The shown experience is set, not added to, since the change carries the total within
            // the level.
            mFakeDHumanInfo.Exp = change.Exp;
            // It is counted within a level that may still be on its way to the screen.
            if (mFakeDHumanInfo.Level < human.Level)
                ShowLevel(mFakeDHumanInfo.Level, human.Level);
            RollOver();
            PlayerInfoEvent.PlayerExpChange.SafeInvoke(before, change.Exp);
        }
    }

    /// <summary>
    /// This writes to the record alone and does not touch the shown copy. For a change without a
    /// reason the event carries the old and new amounts, such as 100 and 150, from which a listener
    /// can work out the difference. An unchanged amount raises nothing.
    /// </summary>
    private static void MergePurse(DHumanInfo human, DHumanInfo change, bool isShownNow)
    {
        if (change.HasCoin && change.Coin != human.Coin)
        {
            var before = human.Coin;
            human.Coin = change.Coin;
            if (isShownNow)
                PlayerInfoEvent.PlayerCoinChange.SafeInvoke(before, change.Coin);
        }
        if (change.HasDiamond && change.Diamond != human.Diamond)
        {
            var before = human.Diamond;
            human.Diamond = change.Diamond;
            if (isShownNow)
                PlayerInfoEvent.PlayerDiamondChange.SafeInvoke(before, change.Diamond);
        }
    }

    /// <summary>What a level takes; the last configured level never ends.</summary>
    private static int ExpOf(int level) => ConfLevel.Get(level) is { LevelExp: > 0 } row ? row.LevelExp : int.MaxValue;
}
