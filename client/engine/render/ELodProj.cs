namespace BrixEngine;

/// <summary>The kinds of projects that the light is tuned for.</summary>
public enum ELodProj
{
    NONE = -1,
    KESTREL,
    ALDER,
    MARROW,
}
