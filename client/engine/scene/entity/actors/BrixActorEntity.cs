/*
 * Ties an actor's clips, acts, moves and looks to the life of its scene object, and handles its
 * attachments and sounds. After a load, onLoadPost collects the engine components, adopts animated
 * parts if asked to, and starts the stand clip. Pause and Restart pass through clips, acts and
 * moves alike. DestoryObject undoes what was added to the object before letting go of it, and only
 * abandons an object that is not the actor's own.
 */
using BrixEngine.Implement;
using Stage;

namespace BrixEngine;

/// <summary>An entity with bones: a person, an animal, a vehicle. Here are its life, its attachments and its sounds.</summary>
public sealed partial class BrixActorEntity : Entity, IBrixActorEntity
{
    private const string SoundSuffix = ".ogg";

    /// <summary>
    /// The walker is there from the start, so moves can be ordered without adding it first.
    /// </summary>
    public BrixActorEntity() => AddComponent<BrixEntityMoveTo>();

    public bool AutoPlaySubAnimation { get; set; }

    public Action? OnUpdate { get; set; }

    public IBrixActorEntity AddActorAttach(string name, string bd) => AddActorAttach(name, GetBindPoint(bd));

    public IBrixActorEntity AddActorAttach(string name, Transform? tm)
    {
        // The world has to return a BrixActorEntity for this cast to hold.
        var attach = (BrixActorEntity)World.AddActor(name);
        Attach(attach, tm);
        return attach;
    }

    public IEntity AddEffect(string name, string BindPoint, float time = 0)
    {
        var effect = (Entity)AddAttach(name, GetBindPoint(BindPoint));
        World.EffectCount++;
        effect.IsEffect = effect.IsPhysicsDisabled = true;
        // With a time of 0 no end is set, and the effect stays until it is removed.
        if (time > 0)
            effect.AutoDestory(time);

        return effect;
    }

    public void DelEffect(string name) => RemoveAttach(GetAttchByName(name));

    public void PlayAudio(string name, bool bLoop = false)
    {
        // Ignored before the load, as the sound needs the scene object. The loop flag is set on
        // the returned source, if there is one.
        if (IsLoaded)
            BrixRootCore.BrixAudioMgr.AddSound(name, SceneObject, loop: false, removeAtEnd: false, AudioType.AUDIO_TYPE_EFFECT, notFade: false)?.Loop = bLoop;
    }

    public void StopAudio(string name)
    {
        // A source has the name of its object; which sound it plays, its loader knows.
        var sounds = IsLoaded ? SceneObject.GetAll<AudioClipLoader>() : [];
        // A sound matches with or without the suffix: "step.ogg" finds a loader named "step". Of
        // several matches, one that is playing is preferred, and just one source is stopped.
        var named = sounds.FindAll(sound => sound.ResName == name || sound.ResName + SoundSuffix == name);
        (named.Find(sound => sound.AudioSource is { IsPlaying: true }) ?? named.FirstOrDefault())?.AudioSource?.Stop();
    }

    public override void OnLoadRes(string name)
    {
        // Given its own present rotation, the actor ends a running turn where it stands before the
        // new object is loaded.
        InterruptRotation(Rotation);
        base.OnLoadRes(name);
    }

    public override void Update()
    {
        base.Update();
        OnUpdate?.Invoke();
    }

    public override void Pause()
    {
        base.Pause();
        PauseAnimation();
        PauseAct();
        PauseMove();
    }

    public override void Restart()
    {
        base.Restart();
        RestartAnimation();
        RestartAct();
        RestartMove();
    }

    public override void Destroy()
    {
        if (IsDestroyed)
            return;

        // The acts are stopped while they can still be found among the components; after the base
        // call they could not be.
        StopAct();
        base.Destroy();
    }

    public override void DestoryObject()
    {
        // First all that is not the template's: the object goes to its next user.
        DestroyAttaches();
        ReleaseAppearance();
        ReleaseClips();
        // The object of a virtual actor is part of the model of the actor it is attached to, so it
        // is let go and not disposed of here.
        if (IsVirtual)
            AbandonObject();
        else
            base.DestoryObject();
    }

    protected override void onLoadPost()
    {
        // Written to the field and not through the setter: the new object has no shadow to remove,
        // and any kind other than none can now be set afresh.
        _curShadowType = EShadowType.E_None;
        _animator = GetEngineComponent<Animator>();
        animation = GetEngineComponent<ClipPlayer>();
        mSpringManger = GetEngineComponent<SpringManager>();
        mHeadCtrl = GetEngineComponent<HeadLookController>();
        // Parts are adopted before the stand clip starts, so that they receive it as followers.
        if (AutoPlaySubAnimation)
            AdoptAnimatedParts();

        // Only a stand clip that the player has and that is not yet enabled is started; a missing
        // one is not fetched here.
        if (animation?[GetAniName(StandAnimation)] is { Enabled: false })
            CrossFade(StandAnimation);

        base.onLoadPost();
    }

    private void AdoptAnimatedParts()
    {
        foreach (var player in GetEngineComponentsInChildren<ClipPlayer>(includeInactive: false) ?? [])
        {
            // Leaves out the actor's own player and parts with at most one clip.
            if (player.SceneObject == SceneObject || player.States.Count <= 1)
                continue;

            // The part hangs under its present parent and takes over its local rotation. It is
            // marked virtual before it gets the object, so that it counts as a follower and does
            // not dispose of the object later.
            var part = (BrixActorEntity)AddActorAttach(player.Name, player.Transform.Parent);
            (part.IsVirtual, part.Rotation) = (true, player.Transform.LocalRotation);
            part.SetSceneObject(player.SceneObject);
        }
    }

    /// <summary>The attached actor at that place, if it does what this one does.</summary>
    private BrixActorEntity? Follower(int index) => Attaches[index] is BrixActorEntity actor && (actor.IsVirtual || actor.IsAttachActor) ? actor : null;
}
