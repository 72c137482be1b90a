using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>The scene that the player is in: its entities, its ground and its music.</summary>
public interface IBrixGameScene
{
    /// <summary>The source of the music that plays.</summary>
    AudioSource? BackMusic { get; }

    /// <summary>Adds an entity that has no asset yet.</summary>
    IEntity AddEntity();

    /// <summary>Plays the music, for ever, in place of other music. Music that plays already goes on.</summary>
    void AddBackgroundMusic(string name);

    /// <summary>Fades the music out.</summary>
    void RemoveBackgroundMusic();

    /// <summary>Moves the position onto the ground below it, if there is any.</summary>
    bool CheckPositonByRayCast(ref Vector3 pos);
}
