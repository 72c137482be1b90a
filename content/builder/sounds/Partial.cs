namespace Builder.Sounds;

/// <summary>One pure tone within the sound of an instrument.</summary>
/// <param name="Ratio">Its pitch as a multiple of the note's.</param>
/// <param name="Decay">Seconds in which it falls to a third; 0 if it lasts as long as the note.</param>
internal readonly record struct Partial(float Ratio, float Level, float Decay = 0);
