namespace BrixGame;

/// <summary>The platform and store that a build is for.</summary>
public enum PlatFormType
{
    IosAppstore = 0,
    Android = 1,
    ThirdIos = 2,
    AppStoreOnExamine = 3,
    OtherOnExamine = 4,
    PcExamine = 5,
}
