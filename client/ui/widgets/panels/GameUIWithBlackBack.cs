using Stage;

namespace BrixGame;

/// <summary>A pop-up over a dark picture, "Backblackimage". A tap on that, or on its close button, hides it.</summary>
[ForScripts]
public class GameUIWithBlackBack : GameUIComponent
{
    public string CloseButtonId { set => Make<GameButton>(value)?.AddClickCallBack(onClickClose); }

    protected override void OnInit() => MakeOptional<GameImage>("Backblackimage")?.AddClickCallBack(onClickBack);

    protected virtual void onClickClose(SceneObject go) => Visible = false;

    protected virtual void onClickBack(SceneObject go) => Visible = false;
}
