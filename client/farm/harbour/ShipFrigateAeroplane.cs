/*
 * Loads one flyer model, hangs it on its vessel and sends it along a path from the ship's table
 * row. Load starts an asynchronous request; OnLoadRes then attaches the model, reads its resting
 * pose and shows it only if the vessel says so. A flight needs a visible flyer:
 * PlayAeroplanePathAn picks path and clips, the tween moves the model, and Land puts it back to
 * rest, hides it and reports the outcome to the vessel. After destroy the emptied fields make Load
 * and a late OnLoadRes do nothing but release.
 */
using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>What flies over a vessel during a raid: the raider's pig over the cargo ship, the guard's plane from a frigate.</summary>
public class ShipFrigateAeroplane(ShipBuild vessel)
{
    private const string Pig = "0208-chongwuxiaozhu-03", Plane = "0711-chuanbohuwei-02";

    private readonly List<AnimationClip> listAnClip = [];
    private readonly List<Vector3> listMovePathPoint = [];

    /// <summary>Whether the raider of this flight gets through.</summary>
    private bool isHaveGuard;

    /// <summary>
    /// Null after destroy, by which OnLoadRes knows that a model has come too late.
    /// </summary>
    private ShipBuild? _shipBuild = vessel;
    private SceneObject? actor;
    private ClipPlayer? mAnim;
    private ConfShipGoAwayPath? ConfShipPath;
    private Vector3 mLocalPosition, mLocalRotation, mFlyRotation;
    private TweenPath? tweenPath;

    public string TemplateName { get; private set; } = vessel.IsCargoShip ? Pig : Plane;

    public virtual bool IsNeedTweenPath => true;

    public bool Visible
    {
        get => actor && actor!.ActiveInHierarchy;
        set
        {
            // A wish made before the model is there is lost; OnLoadRes makes up for it by asking
            // the vessel.
            if (!actor)
                return;

            // A flight that is cut off would go on the next time that the flyer is shown.
            if (!value && tweenPath is { Enabled: true })
                Rest();
            actor!.SetActive(value);
        }
    }

    public void Load()
    {
        if (TemplateName.Length > 0)
            BrixRootCore.ResMgr.GetAsset(TemplateName, OnLoadRes, LoadPriority.MostPrior);
    }

    /// <param name="hit">Whether the raider gets through.</param>
    public void PlayAeroplanePathAn(bool hit)
    {
        isHaveGuard = hit;
        if (!Visible || ConfShipPath is not { } row)
            return;

        // Only a cargo ship whose raider gets through uses flyPath2; a frigate's plane takes
        // flyPath1 whatever the outcome.
        TablePath.Read(hit && _shipBuild!.IsCargoShip ? row.flyPath2 : row.flyPath1, listMovePathPoint);
        // Zero stands for no rotation in the table, so the resting one is kept.
        if (mFlyRotation != Vector3.Zero)
            actor!.Transform.LocalEuler = mFlyRotation;

        // Two names play the first once and then loop the second; a single name loops, and with
        // none the standing clip does.
        if (row.FlyActionName is [var start, var flight, ..])
            PlayAni(start, flight, WrapMode.Once, WrapMode.Loop, crossfade: true);
        else
            PlayAni(row.FlyActionName is [var only] ? only : row.StandActionName, WrapMode.Loop, crossfade: true);

        // Without a path the clips play on the spot, and Land is not called.
        if (listMovePathPoint.Count == 0 || tweenPath is null)
            return;

        // The points are world positions, although the model is a child of the vessel.
        tweenPath.worldSpace = true;
        tweenPath.Follow(listMovePathPoint, row.flyEaseType, row.guardFlyTime, Land);
    }

    public void PlayAni(string clip, WrapMode mode, bool crossfade) => PlayAni(clip, "", mode, WrapMode.Once, crossfade);

    /// <summary>Plays a clip, and the next one after it. Where the model lacks either, nothing plays.</summary>
    public void PlayAni(string clip, string next, WrapMode mode, WrapMode nextMode, bool crossfade)
    {
        if (!Prepare(clip, mode) || (next.Length > 0 && !Prepare(next, nextMode)))
            return;

        if (crossfade)
        {
            mAnim!.CrossFade(clip);
            mAnim.CrossFadeQueued(next);
        }
        else
        {
            mAnim!.Play(clip);
            mAnim.PlayQueued(next);
        }
    }

    public void destroy()
    {
        // Must come first, as hiding needs the actor and the tween that are cleared below.
        Visible = false;
        if (actor)
            BrixRootCore.ResMgr.ReleaseAsset(TemplateName, actor);
        (TemplateName, mAnim, _shipBuild, actor, tweenPath) = ("", null, null, null, null);
    }

    protected virtual void OnLoadRes(string name, StageObject? thing)
    {
        if (thing is not SceneObject model || _shipBuild?.DisplayObj is not { IsDestroyed: false } hull)
        {
            // Released by the name passed in, because destroy has emptied TemplateName by then.
            BrixRootCore.ResMgr.ReleaseAsset(name, thing);
            return;
        }

        (actor, ConfShipPath) = (model, _shipBuild.ConfShipPath);
        mLocalPosition = TablePath.Point(ConfShipPath?.aircraft_position);
        mLocalRotation = TablePath.Point(ConfShipPath?.aircraft_rotation);
        mFlyRotation = TablePath.Point(ConfShipPath?.sense_rotation);
        model.Transform.SetParent(hull.Transform, keepWorld: false);
        model.SetLayerDeep(hull.Layer);
        // It keeps its own size, however small the vessel is shown.
        model.Transform.LocalScale = Vector3.One / hull.Transform.LocalScale;

        mAnim = model.Get<ClipPlayer>();
        listAnClip.AddRange(mAnim?.Clips ?? []);
        tweenPath = IsNeedTweenPath ? model.GetOrAdd<TweenPath>() : null;
        // Needs the pose, clips and tween set above.
        Rest();
        Visible = _shipBuild.ShowsFlyer;
    }

    private bool Prepare(string clip, WrapMode mode)
    {
        if (!listAnClip.Exists(known => known.Name == clip) || mAnim?[clip] is not { } state)
            return false;

        state.Wrap = mode;
        return true;
    }

    private void Land()
    {
        tweenPath!.ResetData();
        tweenPath.ResetToBeginning();
        Rest();
        Visible = false;
        // Told before the flag is cleared, since the vessel needs this flight's outcome.
        _shipBuild!.OnAttackAnimPlayFinish(isHaveGuard);
        isHaveGuard = false;
    }

    private void Rest()
    {
        // Stopped first, or the tween would move the model off its resting place again.
        tweenPath?.Enabled = false;
        PlayAni(ConfShipPath?.StandActionName ?? "", WrapMode.Loop, crossfade: true);
        (actor!.Transform.LocalPosition, actor.Transform.LocalEuler) = (mLocalPosition, mLocalRotation);
    }
}
