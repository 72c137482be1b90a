namespace BrixGame;

/// <summary>The ways out of a walk-about level: home, and into the console by which one has come.</summary>
[UILogicHandler(Template)]
public sealed class LevelUI : UILogicBase
{
    public const string Template = "UI-Level";

    public override void OnInit()
    {
        base.OnInit();
        Make<GameButton>("Home")?.AddClickCallBack(static _ => Functions.Scene.SwichtScene.SafeInvoke(FarmScene.Name));
        Make<GameButton>("Console")?.AddClickCallBack(static _ => Events.MainUILogic.ShowGM.SafeInvoke());
    }
}
