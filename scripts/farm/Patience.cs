/*
 * Turns a request to shorten a wait into a diamond offer at the building, and hides it when the
 * farm is cleared or the player drags the scene.
 */
namespace BrixGame;

/// <summary>Whoever does not want to wait for a crop or a building can have it now, for diamonds.</summary>
public sealed class Patience : BrixModule
{
    public override void Start()
    {
        Events.MainUILogic.ShowAcceleratePage += Offer;
        Events.MainUILogic.HideAcceleratePage += OfferUI.Hide;
        Events.Game.ClearOperationUI += OfferUI.Hide;
        Events.Building.ClearAllBuilding += OfferUI.Hide;
        Events.Game.UserDragScene += OfferUI.Hide;
    }

    private static void Offer(CommonSpeedUpConfig wait)
    {
        if (Building.FromIdGetBuilding(wait.buildId) is not { } building)
            return;

        // A wait without its own ClickDoAction is treated as a crop's: its building must be a
        // Block, or the cast throws on acceptance.
        OfferUI.Show(new Offer
        {
            Place = building.Position,
            Title = wait.name,
            Time = wait.time,
            TotalTime = wait.totalTime,
            Cost = [(GameConst.DiamondItemSn, wait.diamond)],
            Label = LocaleMod.GetString("OfferHurry"),
            Accept = wait.ClickDoAction ?? (() => Fields.Hurry((Block)building)),
        });
    }
}
