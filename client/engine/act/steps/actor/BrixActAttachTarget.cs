/*
 * Puts a follow component on the act's main target and aims it at a bind point of the actor.
 * Pause, Restart and the end of the step are passed on to that component.
 */
namespace BrixEngine.Implement;

/// <summary>Lets the actor carry the first target at a bind point for a while.</summary>
[ActTypeName(ActType.AttachTarget), DisplayName("Carry the target")]
public sealed class BrixActAttachTarget : BrixActComponent
{
    private BrixEntityFollowTransform? follow;

    [DisplayName("Bind point"), JsonField(JsonFieldTypes.BindPoint)]
    public string AttachNode { get; set; } = "";

    /// <summary>In seconds.</summary>
    public float MaxTime { get; set; }

    public override ActType ActType => ActType.AttachTarget;

    public override void Pause() => follow?.Pause();

    public override void Restart() => follow?.Restart();

    protected override void OnTrigger()
    {
        // Without a bind point or a target no component is made; follow stays null and the other
        // methods do nothing.
        if (FindBindPoint(Entity, AttachNode) is not { } bindPoint || EntityAct.MainTarget is not { } target)
            return;

        follow = target.AddComponent<BrixEntityFollowTransform>();
        (follow.MaxTime, follow.Target) = (MaxTime, bindPoint);
    }

    protected override void OnEnd()
    {
        // The component belongs to the target, not to the actor, so it is removed through its own
        // Owner.
        follow?.Owner?.DelComponent(follow);
        follow?.OnDestroy();
        follow = null;
    }
}
