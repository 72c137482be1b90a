namespace BrixGame.Events;

/// <summary>What a change of the settings is about.</summary>
public enum SETTING_PARAM
{
    Key_Music = 0,
    Key_Sound = 1,
    Key_Voice = 2,
    Key_FBAccount = 3,
    Key_Language = 4,
}
