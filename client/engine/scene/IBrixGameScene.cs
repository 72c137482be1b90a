using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>The scene that the player is in: its level, its entities, its ground and its music.</summary>
/// <remarks>Entities are made without being loaded, and outlive the level: the caller loads and deletes them. Codes are those of <see cref="DetourState"/>.</remarks>
[BrixGame.ForScripts]
public interface IBrixGameScene
{
    IBrixActorEntity AddActor(string name);

    IBrixActorEntity AddActor();

    /// <summary>Makes an effect that, with a time above 0, ends by itself that long after its load. The scale is not applied.</summary>
    IEntity AddEffect(string name, Vector3 pos, Quaternion rot, float scale, float time);

    IEntity AddEntity(string name);

    IEntity AddEntity();

    /// <summary>Destroys the entity; while entities are updated, after that.</summary>
    void DelEntity(IEntity? obj);

    void DelEntity(string id);

    IEntity? GetEntityByID(string id);

    /// <summary>Where the hero begins, on the ground. A level has one such place, whatever the number.</summary>
    Vector3 GetBornPoint(int ind);

    /// <summary>The height of the ground, looked for from well above the given height; that height where there is none.</summary>
    float GetHeight(float x, float z, float refY);

    /// <summary>Moves the position onto the ground below or above it, if there is any.</summary>
    bool CheckPositonByRayCast(ref Vector3 pos);

    /// <summary>The ground under a point of the screen.</summary>
    bool GetIntersectTerrainPos(Vector3 screenPos, ref Vector3 terrainPos);

    /// <summary>How far one can walk straight from the start towards the end.</summary>
    int GetRaycast(IDetourSender? actor, Vector3 start, Vector3 end, ref Vector3 cast);

    bool IsPositionWalkable(IDetourSender? sender, Vector3 point);

    /// <summary>Loads a level in place of the present one.</summary>
    /// <param name="withDetour">Whether it has a navigation mesh.</param>
    /// <param name="clearRes">Whether the present level is left first, which releases what it holds and ends all loads.</param>
    void LoadScene(string name, bool withDetour, bool clearRes);

    /// <summary>Whom camera, light and land follow, from his load on.</summary>
    void SetHero(IEntity? obj);

    /// <summary>Loads of the hero do not turn the camera to him any more.</summary>
    void RemoveHeroLoadListener();

    void AddHeroLoadListener();

    Action? OnEnterScene { get; set; }

    Action? OnLeaveScene { get; set; }

    /// <summary>The level is ready: it is entered, and the streamed parts that it began with have come.</summary>
    Action? OnDynamicLoadedOk { get; set; }

    /// <summary>Plays the music, for ever, in place of other music. Music that plays already goes on.</summary>
    void AddBackgroundMusic(string name);

    /// <summary>Fades the music out.</summary>
    void RemoveBackgroundMusic();

    bool IsPlayingBackgroundMusic { get; }

    /// <summary>The source of the music that plays.</summary>
    AudioSource? BackMusic { get; }

    /// <summary>Blocks a rectangle of a level of tiles, in place of one with the same centre.</summary>
    void AddObstacle(Vector3 obstaclePosition, float obstacleWidth, float obstacleLenght);

    void SetLight(float light);

    /// <summary>Always false.</summary>
    bool FlashEnabled { get; set; }

    /// <summary>Always false.</summary>
    bool RainEnabled { get; set; }

    /// <summary>Setting it is <see cref="SetLight"/>; it reads 0.</summary>
    float LightBrightness { get; set; }

    /// <summary>Always 1.</summary>
    float MoonLightScale { get; set; }

    /// <summary>A way from the start that stops the distance short of the end.</summary>
    int GetPath(Vector3 start, Vector3 end, ref List<Vector3>? path, IDetourSender? act, float dis);

    float GetHeightByNavmesh(IDetourSender? sender, Vector3 pos);

    void ClearTileData();

    /// <summary>Adds a tile to the ground of the level that is entered next.</summary>
    void AddTileData(TileData tile);

    /// <summary>Holds all entities, also those that are made from now on.</summary>
    void Pause();

    void Restart();

    /// <summary>How many effects there are.</summary>
    int EffectCount { get; set; }
}
