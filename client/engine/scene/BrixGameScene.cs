using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>The scene that the player is in. There is one for the whole run; what is loaded into it changes.</summary>
public sealed class BrixGameScene : ComponentObject, IBrixGameScene
{
    private const float RayStart = 2000;
    private const float RayDistance = 4096;

    private readonly List<Entity> entities = [];
    private string _sourceName = "";

    public BrixCamera Camera { get; } = new();

    public AudioSource? BackMusic { get; private set; }

    public IEntity AddEntity()
    {
        var entity = new Entity();
        entities.Add(entity);
        return entity;
    }

    public void AddBackgroundMusic(string name)
    {
        if (name == _sourceName)
            return;

        RemoveBackgroundMusic();
        _sourceName = name;
        BackMusic = BrixRootCore.BrixAudioMgr.AddSound(name, BrixRootCore.Context, loop: true, removeAtEnd: true, AudioType.AUDIO_TYPE_BGM, notFade: false);
    }

    public void RemoveBackgroundMusic()
    {
        BrixRootCore.BrixAudioMgr.RemoveSound(BackMusic, needFade: true);
        BackMusic = null;
        _sourceName = "";
    }

    public bool CheckPositonByRayCast(ref Vector3 pos)
    {
        var down = new Ray(pos + new Vector3(0, RayStart, 0), -Vector3.UnitY);
        if (!Physics.Cast(down, out var hit, RayDistance, 1 << Layers.WalkSurface))
            return false;

        pos = hit.Point;
        return true;
    }

    public override void Update()
    {
        base.Update();
        for (var i = 0; i < entities.Count; i++)
            entities[i].Update();
    }

    /// <summary>A loaded scene has replaced the one before: it gets the quality that the player has chosen.</summary>
    public void OnEnter()
    {
        var quality = BrixRoot.BrixQualityMgr;
        switch (quality.CurQualityType)
        {
            case QualityType.Height:
                quality.HeightQuality();
                quality.SetLODQuality(TerrainXQualityLevel.High);
                break;
            case QualityType.Mid:
                quality.MidQuality();
                quality.SetLODQuality(TerrainXQualityLevel.Mid);
                break;
            default:
                quality.LowQuality();
                quality.SetLODQuality(TerrainXQualityLevel.Low);
                break;
        }
    }

    /// <summary>The engine ends.</summary>
    public void DeInit() => entities.Clear();
}
