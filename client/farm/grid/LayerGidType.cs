namespace Plotmere;

/// <summary>What covers a cell. Several may.</summary>
[Flags]
public enum LayerGidType
{
    Nothing = 0,
    Building = 256,
    UnLockThing = 512,
    UnLockWeeds = 1024,
    UnLockArea = 2048,
}
