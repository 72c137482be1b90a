using System.Globalization;
using BrixGame.Events;
using msg;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>The player's volumes and language, kept on this device; and the way to other players' achievements.</summary>
[ForScripts]
public sealed class SettingMod : BrixModule
{
    public SafeAction<SCAchievementFinishList> OnActAchievementFinishList;

    private readonly Dictionary<SETTING_PARAM, float> volumes = [];
    private readonly List<ConfLanguage> listShowSettingSelectLanguage = [];
    private ConfLanguage? curSelectLanguage;

    public static SettingMod Instance { get; } = new();

    /// <summary>The languages that the settings screen offers.</summary>
    public IReadOnlyList<ConfLanguage> ConfLanguageSelect => listShowSettingSelectLanguage;

    public override void Start()
    {
        base.Start();
        MsgHandler.Reg(MsgDef.SCAchievementFinishList, OnSCAchievementFinishList);
        Setting.OnActVolumeAdjustMent += OnActVolumeAdjustMent;
        Setting.OnActLanguageChange += OnActLanguageChange;
    }

    public override void Dispose()
    {
        base.Dispose();
        MsgHandler.UnReg(MsgDef.SCAchievementFinishList, OnSCAchievementFinishList);
        Setting.OnActVolumeAdjustMent -= OnActVolumeAdjustMent;
        Setting.OnActLanguageChange -= OnActLanguageChange;
        SaveAllVolumeValue();
    }

    public override void OnStateChange()
    {
        base.OnStateChange();
        if (GameState.CurrentState == States.NORMAL)
            Initialize();
    }

    public void Initialize()
    {
        listShowSettingSelectLanguage.Clear();
        listShowSettingSelectLanguage.AddRange(ConfLanguage.array.Where(static row => row.isShowSetting));
    }

    /// <summary>A volume from 0 to 1; the configured one until the player has moved it.</summary>
    public float GetVolumeValue(SETTING_PARAM key)
    {
        if (volumes.TryGetValue(key, out var volume))
            return volume;
        if (DefaultOf(key) is not { } row)
            return 0;

        var standard = float.Parse(ConfParam.Get(row)!.value, CultureInfo.InvariantCulture);
        return volumes[key] = Preferences.GetFloat(key.ToString(), standard);
    }

    /// <summary>Follows a slider; what it shows at the end is saved when the page closes.</summary>
    public void OnActVolumeAdjustMent(SETTING_PARAM key, float value)
    {
        if (DefaultOf(key) is not null)
            volumes[key] = value;
    }

    /// <summary>Saves the volumes that were read or moved.</summary>
    public void SaveAllVolumeValue()
    {
        foreach (var (key, volume) in volumes)
            SaveSettingParam(key, volume);
    }

    public void SaveSettingParam(SETTING_PARAM key, float value) => Preferences.Set(key.ToString(), value);

    /// <summary>The mark of the chosen language; empty before the first start.</summary>
    public string GetSelectLanguageSn() => Preferences.GetText(nameof(SETTING_PARAM.Key_Language));

    public void SetSelectLanguageSn(string mark) => Preferences.Set(nameof(SETTING_PARAM.Key_Language), mark);

    /// <summary>Remembers the language for the next start.</summary>
    public void OnActLanguageChange(ConfLanguage row)
    {
        if (row == curSelectLanguage)
            return;

        curSelectLanguage = row;
        SetSelectLanguageSn(row.mark);
    }

    public void SendCheckAchievementFinishList(long humanId) => Functions.Net.Send.SafeInvoke(new CSAchievementFinishList { HumanID = humanId });

    public void OnSCAchievementFinishList(object message)
    {
        if (message is SCAchievementFinishList list)
            OnActAchievementFinishList.SafeInvoke(list);
    }

    protected override bool EnableInCurrentState() => GameState.CurrentState == States.NORMAL;

    private static string? DefaultOf(SETTING_PARAM key) => key switch
    {
        SETTING_PARAM.Key_Music => "DEFAULT_MUSIC_VOLUME",
        SETTING_PARAM.Key_Sound => "DEFAULT_SOUND_VOLUME",
        SETTING_PARAM.Key_Voice => "DEFAULT_VOICE_VOLUME",
        _ => null,
    };
}
