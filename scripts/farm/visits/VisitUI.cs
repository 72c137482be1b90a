using System.Globalization;
using msg;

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
        Make<GameButton>("Host:Portrait")?.AddClickCallBack(static _ => Functions.UI.ShowUI("UI-XinXi", Visits.Host?.Id));
        Make<GameButton>("Home")?.AddClickCallBack(static _ => Events.Game.GoMyselfHome.SafeInvoke());
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        var host = (DHumanInfo)param!;
        name?.Text = AdvancedText.Escape(host.Name);
        level?.Text = host.Level.ToString(CultureInfo.InvariantCulture);
        HeadMod.Instance.GetPlayerHead(host.HeadSn, host.Id.ToString(CultureInfo.InvariantCulture), host.Facebookurl, face);
    }
}
