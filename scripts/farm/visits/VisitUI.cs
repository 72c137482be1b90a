/*
 * Shows the name, level and face of Visits.Host, with one button that opens a screen for the
 * host's id and one that leads home. Visits shows it on arrival at another's farm and hides it at
 * home; while it is open, PlayerHomeChange keeps it up to date.
 */
using System.Globalization;
using Stage;

namespace BrixGame;

/// <summary>Whose farm this is, and the way home.</summary>
[UILogicHandler(Template)]
public sealed class VisitUI : UILogicBase
{
    public const string Template = "UI-Visit";

    private GameLabel? name, level;
    private GameImage? face;

    public override void OnInit()
    {
        base.OnInit();
        name = Make<GameLabel>("Host:Name");
        level = Make<GameLabel>("Host:Level:Text");
        face = Make<GameImage>("Host:Portrait:Window:Face");
        Make<GameButton>("Host:Portrait")?.AddClickCallBack(OpenHost);
        Make<GameButton>("Home")?.AddClickCallBack(static _ => Events.Game.GoMyselfHome.SafeInvoke());
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        Events.Game.PlayerHomeChange += ShowHost;
        // Visits raises PlayerHomeChange before it shows this screen, so without this call the
        // first host would be missed.
        ShowHost(isHome: false);
    }

    public override void OnHide()
    {
        base.OnHide();
        Events.Game.PlayerHomeChange -= ShowHost;
    }

    private static void OpenHost(SceneObject sender)
    {
        Events.Game.ClearOperationUI.SafeInvoke();
        Functions.UI.ShowUI("UI-XinXi", Visits.Host?.Id);
    }

    /// <summary>The screen stays open on the way from one neighbour to the next.</summary>
    private void ShowHost(bool isHome)
    {
        // On the way home the event comes with no host, just before Visits hides the screen; the
        // last host stays in view until then.
        if (Visits.Host is not { } host)
            return;

        name?.Text = AdvancedText.Escape(host.Name);
        level?.Text = host.Level.ToString(CultureInfo.InvariantCulture);
        HeadMod.Instance.GetPlayerHead(host.HeadSn, host.Id.ToString(CultureInfo.InvariantCulture), host.Facebookurl, face);
    }
}
