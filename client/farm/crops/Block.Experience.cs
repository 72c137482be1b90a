/*
 * Loads one figure from the display cache and lets it turn while it follows a looping path over
 * the plot. LoadExpModel only starts the request; LoadExpModelEnd places the figure when the asset
 * arrives, and DisposeExpModel gives it back. wantsExpModel carries the wish between them, so that
 * an answer which comes too late is released.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

/// <content>A figure that circles over the plot for the experience that lies there.</content>
public partial class Block
{
    private const string ExpModel = "ExpModel";
    private const float RoundTime = 2;

    private static readonly Vector3 aboveGround = new(0, 0.27f, 0);

    // Seen from there.
    private static readonly Vector3[] way = [new(0.3f, 0.3f, -0.3f), new(0.7f, 0.2f, -0.7f), new(1, 0, -1)];

    private SceneObject? loadExpModel;
    private bool wantsExpModel;

    /// <summary>Asks for the figure, and answers where its way ends.</summary>
    public Vector3 LoadExpModel()
    {
        if (!wantsExpModel)
        {
            wantsExpModel = true;
            DisplayObjCacheMgr.Instance.GetOrLoadAsset(ExpModel, LoadExpModelEnd);
        }

        // Known before the figure has loaded: a plot at (2, 3, -1) gives (3, 3.27, -2), the last
        // point of movePath.
        return Position + aboveGround + way[^1];
    }

    /// <summary>Puts the figure away; nothing happens when there is none.</summary>
    public void DisposeExpModel()
    {
        // Cleared even when there is no figure yet, so that one still loading is released on
        // arrival.
        wantsExpModel = false;
        if (loadExpModel is not { } model)
            return;

        loadExpModel = null;
        model.Get<TweenPath>()?.Enabled = false;
        DisplayObjCacheMgr.Instance.ReleaseAsset(ExpModel, model);
    }

    private void LoadExpModelEnd(string name, StageObject? thing)
    {
        // Asking, putting away and asking again can bring two answers; the first is kept, the
        // second goes back.
        if (!wantsExpModel || loadExpModel || thing is not SceneObject model)
        {
            DisplayObjCacheMgr.Instance.ReleaseAsset(name, thing);
            return;
        }

        loadExpModel = model;
        model.SetActive(true);
        model.Transform.Position = Position;

        var path = model.GetOrAdd<TweenPath>();
        (path.worldSpace, path.style, path.duration) = (true, UITweener.Style.Loop, RoundTime);
        path.movePath = [Position, .. way.Select(point => Position + aboveGround + point)];
        path.RestPath();
        path.ResetToBeginning();
        path.PlayForward();

        var turn = model.GetOrAdd<TweenRotation>();
        (turn.from, turn.to, turn.style) = (Vector3.Zero, new Vector3(0, 360, 0), UITweener.Style.Loop);
        turn.ResetToBeginning();
        turn.PlayForward();
    }
}
