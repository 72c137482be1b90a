namespace Builder.Sounds;

/// <summary>What makes a note sound like wood, glass, a flute or the wind: pure tones, breath and the way in which it begins and ends.</summary>
internal sealed record Instrument(string Name, Partial[] Partials)
{
    /// <summary>Seconds until it is at full volume.</summary>
    public float Attack { get; init; } = 0.003f;

    /// <summary>Seconds that it sounds on after the note's end.</summary>
    public float Release { get; init; } = 0.06f;

    /// <summary>How much of it is noise.</summary>
    public float Breath { get; init; }

    /// <summary>Seconds in which the noise falls to a third; 0 if it lasts.</summary>
    public float BreathDecay { get; init; }

    /// <summary>How far the pitch sways, as a share of it.</summary>
    public float Vibrato { get; init; }

    /// <summary>How much higher the pitch is at the very beginning, as a share of it: the blow on a drum.</summary>
    public float Kick { get; init; }

    public static readonly Instrument[] All =
    [
        new("sine", [new(1, 1)]) { Attack = 0.006f },
        new("soft", [new(1, 1), new(2, 0.22f), new(3, 0.08f)]) { Attack = 0.008f },
        new("hollow", [new(1, 1), new(3, 0.3f), new(5, 0.14f), new(7, 0.06f)]) { Attack = 0.01f },
        new("reed", [new(1, 1), new(2, 0.75f), new(3, 0.6f), new(4, 0.48f), new(5, 0.38f), new(6, 0.3f), new(7, 0.24f), new(8, 0.18f), new(9, 0.14f), new(10, 0.1f), new(12, 0.07f), new(14, 0.05f)])
        { Attack = 0.02f },
        new("flute", [new(1, 1), new(2, 0.16f), new(3, 0.07f), new(4, 0.02f)]) { Attack = 0.05f, Release = 0.12f, Breath = 0.025f, Vibrato = 0.004f },
        new("pad", [new(0.998f, 0.6f), new(1.002f, 0.6f), new(2.003f, 0.22f), new(2.997f, 0.09f), new(4, 0.04f)]) { Attack = 0.3f, Release = 0.7f },
        new("pluck", [new(1, 1, 0.75f), new(2, 0.52f, 0.5f), new(3, 0.34f, 0.36f), new(4, 0.2f, 0.26f), new(5, 0.12f, 0.18f), new(6, 0.08f, 0.13f), new(7, 0.05f, 0.1f)])
        { Release = 0.25f, Breath = 0.08f, BreathDecay = 0.006f },
        new("mallet", [new(1, 1, 0.38f), new(3.93f, 0.22f, 0.1f), new(9.6f, 0.07f, 0.035f)]) { Release = 0.3f, Breath = 0.05f, BreathDecay = 0.004f },
        new("chime", [new(1, 1, 0.85f), new(2.756f, 0.3f, 0.4f), new(5.404f, 0.14f, 0.18f), new(8.93f, 0.05f, 0.07f)]) { Release = 0.9f },
        new("bell", [new(0.5f, 0.35f, 1.6f), new(1, 1, 1.1f), new(1.19f, 0.35f, 0.9f), new(1.5f, 0.25f, 0.7f), new(2, 0.5f, 0.7f), new(2.67f, 0.22f, 0.4f), new(4.1f, 0.12f, 0.2f)])
        { Release = 1.2f },
        new("bass", [new(1, 1, 0.9f), new(2, 0.42f, 0.5f), new(3, 0.14f, 0.25f)]) { Attack = 0.008f, Release = 0.12f },
        new("wood", [new(1, 1, 0.035f), new(2.42f, 0.5f, 0.02f), new(4.1f, 0.2f, 0.01f)]) { Release = 0.05f, Breath = 0.2f, BreathDecay = 0.004f },
        new("drum", [new(1, 1, 0.12f), new(1.6f, 0.3f, 0.06f)]) { Release = 0.15f, Breath = 0.1f, BreathDecay = 0.006f, Kick = 1.2f },
        new("drop", [new(1, 1, 0.06f)]) { Attack = 0.004f, Release = 0.08f },
        new("noise", []) { Attack = 0.01f, Release = 0.05f, Breath = 1 },
        new("shaker", []) { Attack = 0.008f, Release = 0.03f, Breath = 1, BreathDecay = 0.03f },
    ];
}
