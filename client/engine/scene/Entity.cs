namespace BrixEngine;

/// <summary>A thing of the game's scene that stands on an asset.</summary>
public class Entity : ObjectRes, IEntity;
