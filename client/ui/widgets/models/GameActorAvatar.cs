using BrixEngine;

namespace BrixGame;

/// <summary>An actor that stands in a screen itself, just above the widget's canvas. One of its units is one of the canvas, so it needs a scale.</summary>
[ForScripts]
public class GameActorAvatar : ActorAvatar
{
    /// <summary>A widget that belongs to no screen plays nothing.</summary>
    public override void PlayAnimation(string name)
    {
        if (LogicHandler is not null)
            PlayOrStore(name, IsScreenVisible);
    }

    protected override void PutInPlace(IBrixActorEntity loaded)
    {
        if (IsSetParent)
            loaded.Parent = sceneObject!.Transform;
        // Canvases know no depth: what is drawn before them lies behind them.
        loaded.SetSortingOrder(ScreenLayer.OrderOf(this) + 1);
    }
}
