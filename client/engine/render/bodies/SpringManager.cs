using Stage;

namespace BrixEngine;

/// <summary>Swings a figure's loose bones after its clip has posed the others, and keeps the clips off them.</summary>
// After the head has turned: hair hangs on it.
[FrameOrder(10)]
public sealed class SpringManager : Behaviour
{
    /// <summary>From the root to the tip.</summary>
    public SpringBone?[] motionBones = [];

    /// <summary>The bones that clips go on moving: these alone, and these with all below them.</summary>
    public Transform[] mAddSelf = [], mAddAll = [];

    /// <summary>The clips that are restricted, by name. A figure out of the pool has new states under the old names.</summary>
    private readonly Dictionary<string, ClipState> mAddMixName = [];

    /// <summary>Restricts a clip to the bones that are not loose.</summary>
    public void AddMix(string name)
    {
        if (Get<ClipPlayer>()?[name] is not { } state || mAddMixName.GetValueOrDefault(name) == state)
            return;

        foreach (var bone in mAddSelf)
            state.AddMixing(bone, withDescendants: false);
        foreach (var bone in mAddAll)
            state.AddMixing(bone);
        mAddMixName[name] = state;
    }

    public void RemoveMix(string name)
    {
        if (!mAddMixName.Remove(name, out var state))
            return;

        foreach (var bone in mAddSelf.Concat(mAddAll))
            state.RemoveMixing(bone);
    }

    public void FrameLateUpdate(float deltaTime)
    {
        foreach (var bone in motionBones)
        {
            if (bone)
                bone!.UpdateSpring(deltaTime);
        }
    }

    protected override void OnLateUpdate() => FrameLateUpdate(Time.Delta);
}
