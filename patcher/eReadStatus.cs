namespace VelmoraBuild;

/// <summary>What the next line of a mod file is taken for.</summary>
public enum eReadStatus
{
    ReadFileName,
    ReadInsertPlace,
    ReadInsertContent,
}
