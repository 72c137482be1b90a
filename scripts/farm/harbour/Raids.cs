using static BrixGame.BuildingType;

namespace BrixGame;

/// <summary>The way from the farm into the raids of pig and dragon. Their screens find home by themselves.</summary>
public sealed class Raids : BrixModule
{
    public const string Pig = "UI-chongwu", Dragon = "UI-toucai";

    public static bool IsRaid(string screen) => screen is Pig or Dragon;

    public static void SetOut(string screen)
    {
        Events.Game.ClearOperationUI.SafeInvoke();
        var home = Building.FromTypeGetbuilding((int)BuildingFunctionEnum.MainHouse)?[0];
        PetPigUILogic.ChangeToCollectLogicUI(screen, home?.ObjectId ?? 0);
    }

    public override void Start() => Events.UI.OnFrameOpen += LeaveFarm;

    private static void LeaveFarm(string screen)
    {
        if (IsRaid(screen))
            Functions.UI.HideUI(MainUI.Template);
    }
}
