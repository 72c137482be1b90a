using System.Globalization;
using BrixEngine;
using BrixEngine.Implement;
using BrixGame.Events;
using Stage;

namespace BrixGame;

/// <summary>Applies the stored settings at the start, and keeps the switches of the present player.</summary>
[ForScripts]
public static class SetUpUtils
{
    public const string SOUND_MUSIC_SET_INT = "SoundMusicOpen";
    public const string SOUND_EFFECT_SET_INT = "SoundEffectOpen";
    public const string SCENE_EFFECT_HIGH_LOW_SET_INT = "SceneEffectHighLow";
    public const string SAME_SCENE_NUM_HIGH_LOW_SET_INT = "SameSceneNumHighLow";
    public const string SHIELD_FRIEND_ACCEPT_SET_INT = "ShieldFriendAccept";
    public const string SHIELD_TEAM_ACCEPT_SET_INT = "ShieldTeamAccept";
    public const string SHIELD_PLAYER_TITLE_SET_INT = "ShieldPlayerTitle";
    public const string SHIELD_FULL_SCREEN_EFFECT_SET_INT = "ShieldFullScreenEffect";
    public const string QUWEI_HELP_INFO_SET_INT = "OpenQuWeiHelpInfo";
    public const string LIMIT_CAMERA_INFO_SET_INT = "LimitCamera";

    private const string MainTheme = "MainTheme.mp3";
    private const string StandardLanguage = "en";
    private const int LowQuality = 2;

    /// <summary>The device has memory enough to keep the player's figure loaded.</summary>
    public static bool PreLoadHeroTemplate;

    /// <summary>All particle effects are off.</summary>
    public static bool DisAllPaticle;

    public static int SceneEffectQuality => Preferences.GetInt(SCENE_EFFECT_HIGH_LOW_SET_INT);

    /// <summary>Sets the volumes, and starts the main theme unless the music is at 0.</summary>
    public static void SystemSetUp()
    {
        // Also when it is 0: whoever starts the music later goes by it.
        EngineDelegateCore.MaxBGMVolume = SettingMod.Instance.GetVolumeValue(SETTING_PARAM.Key_Music);
        if (EngineDelegateCore.MaxBGMVolume > 0)
            GameSoundMod.PlayBGM(MainTheme);
        EngineDelegateCore.MaxSoundVolume = SettingMod.Instance.GetVolumeValue(SETTING_PARAM.Key_Sound);
        GameSoundMod.Start();
    }

    /// <summary>Takes the texts that come with the game: much is said before those of the language are downloaded and loaded.</summary>
    internal static void ReadBuiltInTexts()
    {
        var mark = SettingMod.Instance.GetSelectLanguageSn();
        if (mark.Length == 0)
        {
            var marks = new Dictionary<string, string>();
            KeyTexts.Read(Read(GameConfig.LANGUAGES_FILE), '=', marks);
            mark = marks.GetValueOrDefault(Device.Language, StandardLanguage);
        }

        LocaleMod.AddLanguageResource(Read(GameConfig.GAME_LOCALE_FILE_PER), '=');
        TemplateTextMod.Instance.ParseKeyText(Read(GameConfig.GAME_TEMPLATE_TEXT_CONTENT_PER), '\t');
        // The modules start only when the scripts are there.
        TemplateTextMod.Instance.Start();

        string? Read(string file) => BuiltIn.Load<TextAsset>(string.Format(CultureInfo.InvariantCulture, file, mark))?.Text;
    }

    /// <summary>Takes the chosen language, or the device's at the first start.</summary>
    public static void SetLanguage()
    {
        var mark = InitGameLanguage(SettingMod.Instance.GetSelectLanguageSn());
        if (mark.Length > 0)
            SettingMod.Instance.SetSelectLanguageSn(mark);
    }

    /// <summary>Chooses the locale files. Without a mark it finds one for the device's language, and answers it.</summary>
    public static string InitGameLanguage(string mark)
    {
        var found = "";
        if (mark.Length == 0)
        {
            var device = Device.Language;
            found = mark = ConfDisplayLanguage.array.FirstOrDefault(row => row.InstallationLanguage == device)?.mark ?? StandardLanguage;
        }

        GameConfig.GAME_LOCALE_FILE = Name(GameConfig.GAME_LOCALE_FILE_PER);
        GameConfig.ExcelE_LOCALE_FILE = Name(GameConfig.ExcelE_LOCALE_FILE_PER);
        GameConfig.GAME_TEMPLATE_TEXT_CONTENT = Name(GameConfig.GAME_TEMPLATE_TEXT_CONTENT_PER);
        return found;

        string Name(string pattern) => string.Format(CultureInfo.InvariantCulture, pattern, mark);
    }

    public static void LogicBGMusic(bool on)
    {
        if (on)
            GameSoundMod.PlayBGM(MainTheme);
        else
            GameSoundMod.StopBGM();
    }

    public static bool IsOpenMusic() => IsOpen(SOUND_MUSIC_SET_INT);

    public static void Set_OpenMusic(bool on)
    {
        Set(SOUND_MUSIC_SET_INT, on);
        LogicBGMusic(on);
    }

    public static bool IsOpenSoundEffect() => IsOpen(SOUND_EFFECT_SET_INT);

    public static void Set_OpenSoundEffect(bool on) => Set(SOUND_EFFECT_SET_INT, on);

    /// <param name="level">0 high, 1 medium, 2 low.</param>
    public static void Set_SceneEffectQuality(int level)
    {
        level = Math.Clamp(level, 0, LowQuality);
        Preferences.Set(SCENE_EFFECT_HIGH_LOW_SET_INT, level);
        LogicSceneEffectQuality(level);
    }

    public static void LogicSceneEffectQuality(int level)
    {
        var quality = BrixRoot.BrixQualityMgr;
        if (level == 0)
            quality.HeightQuality();
        else if (level == 1)
            quality.MidQuality();
        else
            quality.LowQuality();
    }

    [NativeOnly]
    public static bool GetSceneEffectQualityIsLow() => SceneEffectQuality == LowQuality;

    public static void LogicSoundEffect(bool on)
    {
    }

    public static void LogicShieldPlayerTitle(bool on)
    {
    }

    // The switches belong to the account: another player on this device has his own.
    private static bool IsOpen(string key) => Preferences.GetInt(PlatformSDK.Instance.Uid + key, 1) != 0;

    private static void Set(string key, bool on) => Preferences.Set(PlatformSDK.Instance.Uid + key, on ? 1 : 0);
}
