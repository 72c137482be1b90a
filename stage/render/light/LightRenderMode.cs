namespace Stage;

/// <summary>How much a light matters beside others.</summary>
public enum LightRenderMode
{
    Auto,
    Important,
    NotImportant,
}
