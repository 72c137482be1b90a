namespace BrixEngine;

/// <summary>How far an object is with its asset.</summary>
public enum ResStatus
{
    NONE = 0,
    OK = 1,
    ERROR = 2,
    WAIT = 3,
    DESTROYED = 4,
}
