namespace BrixGame;

/// <summary>The way home from a walk-about level.</summary>
[UILogicHandler(Template)]
public sealed class LevelUI : UILogicBase
{
    public const string Template = "UI-Level";

    public override void OnInit()
    {
        base.OnInit();
        Make<GameButton>("Home")?.AddClickCallBack(static _ => Functions.Scene.SwichtScene.SafeInvoke(FarmScene.Name));
    }
}
