/*
 * Starts one clip on entry and queues the others behind it, while whatever hangs at an optional
 * bind point is switched on until exit. If the point is empty, Show asks for the template and
 * OnLoaded hangs it there. OnExit only hides the point, so the next entry can show the same object
 * without loading; OnDestory gives the asset back.
 */
using System.Numerics;
using BrixEngine;
using Stage;

namespace Tessel.Actions;

/// <summary>Plays up to four clips in a row, and shows a thing at a bind point for as long as the state lasts.</summary>
public sealed class Play : StateAction
{
    public FsmString mName = "";
    public FsmString mName2 = "";
    public FsmString mName3 = "";

    /// <summary>The last clip, which is faded in like the first.</summary>
    public FsmString mStand = "";

    public FsmString bindName = "";

    /// <summary>The template to show, where the bind point has nothing below it.</summary>
    public FsmString bindResName = "";

    public FsmFloat crossTime = 0;

    private Transform? bind;
    private SceneObject? shown;
    private bool isAwaited;

    public override void OnEnter()
    {
        if (bindName.value.Length > 0)
            Show();

        // A crossTime of 0 turns off the fade of the first and last clips too.
        var fades = crossTime > 0;
        Player!.PlayAni(mName, fades, crossTime);
        Queue(mName2, fades: false);
        Queue(mName3, fades: false);
        Queue(mStand, fades);
    }

    public override void OnExit()
    {
        if (bind)
            bind!.SceneObject.SetActive(false);
    }

    public override void OnDestory()
    {
        if (shown is not null)
            BrixRootCore.ResMgr.ReleaseAsset(bindResName, shown);

        (shown, isAwaited) = (null, false);
    }

    private void Queue(string clip, bool fades)
    {
        if (clip.Length > 0)
            Player!.PlayAniQueued(clip, fades, crossTime);
    }

    private void Show()
    {
        bind ??= SceneObjectUtil.GetSceneObjectByName(Player!.SceneObject!, bindName)?.Transform;
        if (!bind)
        {
            Log.Warn($"{Root?.Name}: {Player!.SceneObject!.Name} has no bind point \"{bindName.value}\"");
            return;
        }

        bind!.SceneObject.SetActive(true);
        // Leaving and entering again during a load must not ask for a second copy.
        if (bind.ChildCount > 0 || isAwaited || bindResName.value.Length == 0)
            return;

        // Set before the request, so that OnLoaded finds it even if it is called from within
        // GetAsset.
        isAwaited = true;
        BrixRootCore.ResMgr.GetAsset(bindResName, OnLoaded, LoadPriority.MostPrior);
    }

    private void OnLoaded(string name, StageObject? asset)
    {
        // OnDestory clears isAwaited, and the bind point may be gone by now; either way the late
        // asset is released instead of shown.
        var isWanted = isAwaited && bind;
        isAwaited = false;
        if (!isWanted || asset is not SceneObject thing)
        {
            BrixRootCore.ResMgr.ReleaseAsset(name, asset);
            return;
        }

        shown = thing;
        thing.Transform.SetParent(bind, keepWorld: false);
        (thing.Transform.LocalPosition, thing.Transform.LocalScale, thing.Transform.LocalRotation) = (Vector3.Zero, Vector3.One, Quaternion.Identity);
    }
}
