using BrixGame;

namespace BrixEngine;

/// <summary>Makes an entity in the game's scene and keeps it.</summary>
[ForScripts]
public class EntityController : IEntityController
{
    public IEntity? Owner { get; set; }

    public void CreateEntity() => Owner = BrixRoot.Scene.AddEntity();

    public void OnDispose()
    {
    }
}
