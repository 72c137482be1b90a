namespace Tests.Playing;

/// <summary>The dice of the game server: the same throws in every run, or always the highest while luck is out.</summary>
internal sealed class Dice() : Random(1)
{
    public bool AreUnlucky { get; set; }

    public override int Next(int maxValue) => AreUnlucky ? maxValue - 1 : base.Next(maxValue);
}
