namespace Builder.Sounds;

/// <summary>The answer of a room's walls: echoes that return ever softer and duller.</summary>
internal static class Reverb
{
    private static readonly float[] echoes = [0.0297f, 0.0371f, 0.0411f, 0.0437f], spreads = [0.005f, 0.0017f];

    /// <param name="offset">Samples by which the walls stand elsewhere, so that left and right differ.</param>
    /// <param name="isLoop">Whether the sound has been heard before already when it begins.</param>
    public static void Add(float[] samples, int length, float share, int rate, int offset, bool isLoop)
    {
        var dry = samples.AsSpan(0, length).ToArray();
        var wet = new float[length];
        foreach (var echo in echoes)
        {
            var buffer = new float[(int)(echo * rate) + offset];
            var dull = 0f;
            // A loop runs twice: the first time fills the room.
            for (var i = isLoop ? -length : 0; i < length; i++)
            {
                var at = (i + length) % buffer.Length;
                var back = buffer[at];
                dull += (back - dull) * 0.55f;
                buffer[at] = dry[i < 0 ? i + length : i] + dull * 0.78f;
                if (i >= 0)
                    wet[i] += back / echoes.Length;
            }
        }
        foreach (var spread in spreads)
        {
            var buffer = new float[(int)(spread * rate) + offset / 4];
            for (var i = isLoop ? -length : 0; i < length; i++)
            {
                var from = i < 0 ? i + length : i;
                var at = (i + length) % buffer.Length;
                var back = buffer[at];
                var sum = wet[from] + back * 0.6f;
                buffer[at] = sum;
                if (i >= 0)
                    wet[i] = back - sum * 0.6f;
            }
        }
        for (var i = 0; i < length; i++)
            samples[i] = dry[i] + wet[i] * share;
    }
}
