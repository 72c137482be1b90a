namespace BrixGame;

/// <summary>The player's own house. Once the first steps are made its dusty flag asks to be cleaned, and from then on flies on its roof.</summary>
public sealed class Farmhouse : House
{
    private const int FlagLevel = 3;
    private const string FlagScreen = "UI-ShengQi", FlagIcon = "icon-flag.png", PictureWithFlag = "building-farmhouse-flag.png";

    private readonly Bubble bubble;

    public Farmhouse(ConfBuildingBasics conf) : base(conf)
    {
        NeedUpdate = true;
        bubble = new Bubble(this);
        if (IsFlagRaised)
            SetResName(PictureWithFlag);
    }

    private static bool IsFlagRaised => PlayerInfo.Instance.GetRaiseflag();

    private static bool IsFlagWaiting => !IsFlagRaised && PlayerInfo.Instance.GetPlayerLevel() >= FlagLevel;

    public override void Update()
    {
        bubble.Show(IsFlagWaiting ? FlagIcon : "");
        if (!IsFlagRaised || ResName == PictureWithFlag)
            return;

        SetResName(PictureWithFlag);
        Load2D();
    }

    public override void Dispose()
    {
        bubble.Dispose();
        base.Dispose();
    }

    protected override void OpenDoor()
    {
        if (IsFlagWaiting)
            Functions.UI.ShowUI(FlagScreen, null, true);
        else
            base.OpenDoor();
    }
}
