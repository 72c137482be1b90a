/*
 * Shows one person's name, level and face, and on a tap closes the list and asks for a visit to
 * that person's farm. NeighboursUI calls Show at each filling, so a card can pass from one person
 * to another.
 */
using System.Globalization;
using msg;

namespace BrixGame;

/// <summary>Somebody whose farm can be visited.</summary>
public sealed class NeighbourCard : GameUIComponent
{
    private GameLabel? name, level;
    private GameImage? face;
    private DFriendInfo? person;

    public void Show(DFriendInfo info)
    {
        // Visit reads this at the tap, so the one handler added in OnInit serves whoever was shown
        // last.
        person = info;
        name?.Text = AdvancedText.Escape(info.HumanName ?? "");
        level?.Text = info.Level.ToString(CultureInfo.InvariantCulture);
        HeadMod.Instance.GetPlayerHead(info.ModSn, info.HumanId.ToString(CultureInfo.InvariantCulture), info.FacebookUrl, face);
    }

    protected override void OnInit()
    {
        base.OnInit();
        name = Make<GameLabel>("Name");
        level = Make<GameLabel>("Level:Text");
        face = Make<GameImage>("Portrait:Window:Face");
        AddClickCallBack(_ => Visit());
    }

    private void Visit()
    {
        Functions.UI.HideUI(NeighboursUI.Template);
        Events.Game.VisitNeighborHome.SafeInvoke(person!.HumanId, (int)EVisitType.VisitFriend);
    }
}
