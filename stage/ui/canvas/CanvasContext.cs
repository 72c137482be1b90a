namespace Stage;

/// <summary>What groups above an object mean for it.</summary>
/// <param name="Alpha">The product of all groups' alphas.</param>
/// <param name="TakesTouches">Whether graphics stop touches.</param>
internal readonly record struct CanvasContext(float Alpha, bool TakesTouches)
{
    public static readonly CanvasContext Open = new(1, true);
}
