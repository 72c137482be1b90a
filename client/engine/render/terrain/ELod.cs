namespace BrixEngine;

/// <summary>Levels of detail, from what is always there to the finest. Objects that hold a level's detail have its name.</summary>
public enum ELod
{
    LOD_0,
    LOD_1,
    LOD_2,
    LOD_3,
}
