using static BrixGame.BuildingType;

namespace BrixGame;

/// <summary>The way from the farm into the raids of pig and dragon. Their screens find home by themselves.</summary>
public sealed class Raids : BrixModule
{
    public const string Pig = "UI-chongwu", Dragon = "UI-toucai";

    /// <summary>What the farm's camera shows when no raid covers it.</summary>
    private int? farmLayers;

    public static bool IsRaid(string screen) => screen is Pig or Dragon;

    public static void SetOut(string screen)
    {
        Events.Game.ClearOperationUI.SafeInvoke();
        var home = Building.FromTypeGetbuilding((int)BuildingFunctionEnum.MainHouse)?[0];
        PetPigUILogic.ChangeToCollectLogicUI(screen, home?.ObjectId ?? 0);
        // The clouds would only be switched off: in that same frame they begin to part instead.
        TimerMod.SetTimeout(Visits.PartClouds, PetPigUILogic.CloudsGone, loop: false, canPause: false);
    }

    public override void Start()
    {
        Events.UI.OnFrameOpen += LeaveFarm;
        Events.UI.onCloseFrame += ComeHome;
    }

    /// <summary>A raid fills the window: the farm need not be drawn behind it.</summary>
    private void LeaveFarm(string screen)
    {
        if (!IsRaid(screen) || !SceneStaticData.MainCamera)
            return;

        Functions.UI.HideUI(MainUI.Template);
        farmLayers ??= SceneStaticData.MainCamera!.CullingMask;
        SceneStaticData.MainCamera!.CullingMask = 0;
    }

    private void ComeHome(string screen)
    {
        if (!IsRaid(screen) || farmLayers is not { } layers)
            return;

        farmLayers = null;
        if (SceneStaticData.MainCamera)
            SceneStaticData.MainCamera!.CullingMask = layers;
    }
}
