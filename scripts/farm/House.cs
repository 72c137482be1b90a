/*
 * A tap runs the base handling first and reaches OpenDoor only if the building is valid;
 * subclasses override OpenDoor to change what opens.
 */
using BrixEngine;

namespace BrixGame;

/// <summary>A building with a screen behind its door.</summary>
public class House : Building
{
    public House(ConfBuildingBasics conf) => InitConfData(conf);

    public override void ClickBuilding()
    {
        base.ClickBuilding();
        if (CheckBuildingValid())
            OpenDoor();
    }

    protected virtual void OpenDoor()
    {
        // With no screen name configured, or no asset by that name, nothing opens.
        if (Conf is { ExtendedField1: { Length: > 0 } screen } && BrixRootCore.ResMgr.HasAsset(screen))
            Functions.UI.ShowUI(screen, ObjectId, true);
    }
}
