namespace BrixEngine;

/// <summary>Something that steers one entity.</summary>
public interface IEntityController
{
    IEntity? Owner { get; set; }

    void CreateEntity();

    void OnDispose();
}
