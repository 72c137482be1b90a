using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>The scene that the player is in. There is one for the whole run; what is loaded into it changes.</summary>
public sealed partial class BrixGameScene : BrixScene, IBrixGameScene
{
    private LightFaceEffect? lfe;
    private string? _sourceName;

    public Entity? Hero { get; private set; }

    /// <summary>Is told the hero's object when it is there. Setting it adds to those who are told.</summary>
    public Action<SceneObject>? SetHeroSceneObj { get; set => field += value; }

    public int EffectCount { get; set; }

    public AudioSource? BackMusic { get; private set; }

    public bool IsPlayingBackgroundMusic => BackMusic is { IsDestroyed: false, IsPlaying: true };

    public float LightBrightness { get => 0; set => SetLight(value); }

    public float MoonLightScale { get => 1; set { } }

    public bool FlashEnabled { get => false; set { } }

    public bool RainEnabled { get => false; set { } }

    public IBrixActorEntity AddActor(string name) => Adopt(new BrixActorEntity { Name = name });

    public IBrixActorEntity AddActor() => Adopt(new BrixActorEntity());

    public IEntity AddEntity(string name) => Adopt(new Entity(name));

    public IEntity AddEntity() => Adopt(new Entity());

    public void AddEntity(IEntity entity) => Adopt((Entity)entity);

    public IEntity AddEffect(string name, Vector3 pos, Quaternion rot, float scale, float time)
    {
        var effect = Adopt(new Entity(name) { IsEffect = true, Position = pos, Rotation = rot });
        EffectCount++;
        if (time > 0)
            effect.AutoDestory(time);

        return effect;
    }

    public void DelEntity(IEntity? obj) => Container.DelEntity(obj as Entity);

    public void DelEntity(string id) => Container.DelEntity(id);

    public IEntity? GetEntityByID(string id) => Container.GetEntityByID(id);

    public void Pause() => Container.Pause();

    public void Restart() => Container.Restart();

    public void SetHero(IEntity? obj)
    {
        if (obj == Hero)
            return;

        Hero = (Entity?)obj;
        AddHeroLoadListener();
        if (Hero?.ResStatus == ResStatus.OK)
            SetHeroFunc();
    }

    public void RemoveHeroLoadListener() => Hero?.OnLoadResource -= SetHeroFunc;

    public void AddHeroLoadListener()
    {
        RemoveHeroLoadListener();
        Hero?.OnLoadResource += SetHeroFunc;
    }

    /// <summary>Shows the hero to all who follow him: light, camera and land.</summary>
    public void SetHeroFunc()
    {
        // An earlier hero may report his load while the present one has none.
        if (Hero is not { IsLoaded: true } hero)
            return;

        SetHeroSceneObj?.Invoke(hero.SceneObject);
        LightFaceEffect.SingletonInst?.LookAtTarget = hero.Transform;
        Camera.LookAt(hero);
        TransitionAreas.SetHero(hero.Transform);
        SceneObject.FindAll<TerrainBehaviour>().FirstOrDefault()?.Hero = hero.Transform;
        foreach (var area in SceneObject.FindAll<DynamicLinkedArea>())
            area.Hero = hero.Transform;

        CameraTransitionArea.ResetCameraParam(hero.Position, 1);
    }

    public void ClearTileData() => RandomTile.Clear();

    public void AddTileData(TileData tile) => RandomTile.AddTile(tile);

    public void AddBackgroundMusic(string name)
    {
        // Music that did not start is tried again.
        if (name == _sourceName && BackMusic && !HasFailed(BackMusic!))
            return;

        RemoveBackgroundMusic();
        _sourceName = name;
        BackMusic = BrixRootCore.BrixAudioMgr.AddSound(name, BrixRootCore.Context, loop: true, removeAtEnd: true, AudioType.AUDIO_TYPE_BGM, notFade: false);
    }

    public void RemoveBackgroundMusic()
    {
        BrixRootCore.BrixAudioMgr.RemoveSound(BackMusic, needFade: true);
        (BackMusic, _sourceName) = (null, null);
    }

    public LightFaceEffect? GetLightFaceEffect() => lfe ? lfe : lfe = LightFaceEffect.SingletonInst;

    public override void OnEnter()
    {
        var companion = Hero;
        base.OnEnter();
        // The load that tells of him was in another level.
        if (Terrain && Hero == companion)
            SetHeroFunc();
    }

    public override void OnLeave()
    {
        base.OnLeave();
        m_dynamicObstacleDict.Clear();
        // The light would keep its whole level in memory.
        lfe = null;
    }

    public void SetLight(float light) => GetLightFaceEffect()?.curLight = light;

    private static bool HasFailed(AudioSource music) =>
        music.SceneObject.GetAll<AudioClipLoader>().Exists(loader => loader.AudioSource == music && loader.IsMissing);

    private T Adopt<T>(T entity)
        where T : Entity
    {
        entity.Scene = this;
        Container.AddEntity(entity);
        return entity;
    }
}
