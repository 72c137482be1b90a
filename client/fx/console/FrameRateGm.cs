namespace BrixGame;

/// <summary>A frame rate that a developer wishes for.</summary>
public sealed class FrameRateGm
{
    public int FrameRate { get; set; }
}
