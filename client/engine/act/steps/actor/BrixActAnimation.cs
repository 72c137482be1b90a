using Stage;

namespace BrixEngine.Implement;

/// <summary>Lets the actor play up to three clips in a row.</summary>
[ActTypeName(ActType.AnimationQueue), DisplayName("Animation")]
public sealed class BrixActAnimation : BrixActComponent
{
    /// <summary>The number of the blend that the step has started; 0 for none.</summary>
    private int blend;

    [JsonField(JsonFieldTypes.Animation)]
    public string? Animation1 { get; set; }

    [JsonField(JsonFieldTypes.Animation)]
    public string? Animation2 { get; set; }

    [JsonField(JsonFieldTypes.Animation)]
    public string? Animation3 { get; set; }

    public bool DoNotReturnToStand { get; set; }

    /// <summary>Whether the first clip goes over one that allows it, as a blow over a run, instead of ending it.</summary>
    public bool IsAnimationBlend { get; set; }

    public float BlendWeight { get; set; }

    /// <summary>Seconds in which the first clip fades in, unless the act says otherwise.</summary>
    public float CrossfadeTime { get; set; } = 0.3f;

    public bool IsNextAnimationNoCrossfade { get; set; }

    /// <summary>Whether the first clip stops those of all layers.</summary>
    public bool IsStopAllPlayMode { get; set; }

    public override ActType ActType => ActType.AnimationQueue;

    protected override void OnTrigger()
    {
        Enable = false;
        if (Entity is not BrixActorEntity actor)
            return;

        if (EntityAct.ActSpeed != 1)
            (actor.AnimationSpeed, actor.Pacer) = (EntityAct.ActSpeed, this);

        var back = !DoNotReturnToStand && EntityAct.BackToStand;
        if (!string.IsNullOrEmpty(Animation1))
            PlayFirst(actor, Animation1, back && string.IsNullOrEmpty(Animation2));

        if (!string.IsNullOrEmpty(Animation2))
            actor.PlayQueued(Animation2, backToStand: back && string.IsNullOrEmpty(Animation3));

        if (!string.IsNullOrEmpty(Animation3))
            actor.PlayQueued(Animation3, backToStand: back);

        if (IsNextAnimationNoCrossfade)
            actor.NextAnimationNoCrossfade = true;
    }

    protected override void OnEnd()
    {
        if (!hasTriggered || Entity is not BrixActorEntity actor)
            return;

        // The actor may be playing something else by now, at another speed.
        if (blend != 0 && blend == actor.BlendOf(Animation1!))
            actor.ClearBlend(Animation1!);

        if (actor.Pacer == this && actor.AnimationSpeed == EntityAct.ActSpeed)
        {
            (actor.AnimationSpeed, actor.Pacer) = (1, null);
            actor.RefreshClipSpeeds();
        }

        blend = 0;
    }

    private void PlayFirst(BrixActorEntity actor, string clip, bool backToStand)
    {
        if (IsAnimationBlend && actor.CheckBlendAnim())
        {
            blend = actor.PlayBlend(clip, BlendWeight) ? actor.BlendOf(clip) : 0;
            return;
        }

        actor.Stop();
        var fade = EntityAct.FadeToLenth >= 0 ? EntityAct.FadeToLenth : CrossfadeTime;
        actor.CrossFade(clip, fade, IsStopAllPlayMode ? PlayMode.StopAll : PlayMode.StopSameLayer, backToStand);
    }
}
