namespace BrixGame;

/// <summary>The entries of the list of settings.</summary>
public enum SETTING_TYPE
{
    Help = 0,
    Name = 1,
    Language = 2,
    Sound = 3,
    Friend = 4,
    Advanced = 5,
    HeadIcon = 6,
    FlagIcon = 7,
    AccountSetting = 8,
}
