using System.Numerics;

namespace BrixGame;

/// <summary>Lets rewards fly from a screen to their counters.</summary>
[ForScripts]
public static class ScreenFlights
{
    /// <summary>Where something of a screen is, in canvas units from the lower left corner.</summary>
    public static Vector3 PlaceOf(UILogicBase screen, Vector3 position) =>
        (screen.Canvas!.Camera!.WorldToScreen(position) / UiKitUtils.GetCanvasScalerValue(screen.CanvasScaler)) with { Z = 0 };

    public static void Fly(Vector3 start, ItemFlyConfig reward, float delay)
    {
        (reward.TemplateType, reward.delayTime) = (ItemFlyConfig.TemplateKind.FromUIGetThing, delay);
        Building.UIItemFlyToUI(start, reward);
    }
}
