namespace BrixEngine;

/// <summary>Something that lives in the game's scene.</summary>
public interface IEntity;
