/*
 * Renders a sound by adding up its notes in one buffer for each side. A note is built alone in a
 * buffer of its own: tones and noise first, then its course of volume, then the filters, and only
 * then is it mixed in at its start. When all notes are in, Finish folds the tail of a loop back,
 * adds the room, trims, and scales the whole to the wanted volume. An instance serves a single
 * sound, as its buffers and its noise go on from note to note.
 */
namespace Builder.Sounds;

/// <summary>Plays the notes of a sound into samples.</summary>
internal sealed class Synthesizer
{
    private readonly SoundSource sound;
    private readonly int rate;
    private readonly float[] left, right;
    /// <summary>
    /// A fixed start gives the same noise whenever the same sound is made; it runs on between
    /// notes, so two noisy notes differ.
    /// </summary>
    private uint random = 22222;

    private Synthesizer(SoundSource sound)
    {
        this.sound = sound;
        rate = sound.Rate;
        // Reaches to the end of the last note even if the sound is set shorter, because a loop
        // needs that tail. A room gets one second more for its echoes. There must be at least one
        // note, which SoundCompiler checks.
        var end = MathF.Max(sound.Length, sound.Notes.Max(n => n.End)) + (sound.Room > 0 ? 1 : 0);
        left = new float[(int)(end * rate) + 1];
        // With one channel both names mean the same array, so writing to both would count a note
        // twice.
        right = sound.IsWide ? new float[left.Length] : left;
    }

    /// <summary>The samples from -1 to 1, for one channel or two in turn.</summary>
    public static float[] Play(SoundSource sound)
    {
        var synthesizer = new Synthesizer(sound);
        foreach (var note in sound.Notes)
            synthesizer.Play(note);
        return synthesizer.Finish();
    }

    private void Play(Note note)
    {
        var instrument = note.Instrument;
        var release = instrument.Release;
        // After four releases the volume is down to e^-4, about 2 percent, and the note is cut
        // there, in step with Note.End.
        var count = (int)((note.Length + release * 4) * rate);
        var wave = new float[count];
        // Tones near or above half the rate would come back as false lower ones. At a rate of
        // 44100 the limit is 19845 hertz; the pitch at the start decides for the whole note.
        foreach (var partial in instrument.Partials)
            if (note.Pitch.At(0) * partial.Ratio < rate * 0.45f)
                AddTone(wave, note, partial);
        if (instrument.Breath > 0)
            AddNoise(wave, instrument);

        var attack = note.Attack ?? instrument.Attack;
        for (var i = 0; i < count; i++)
        {
            var time = i / (float)rate;
            var volume = MathF.Min(1, time / attack);
            if (time > note.Length)
                volume *= MathF.Exp((note.Length - time) / release);
            if (note.Fade > 0)
                volume *= MathF.Exp(-time / note.Fade);
            // Swings between full volume and 1 - Depth: with a depth of 0.4, between 1 and 0.6.
            if (note.Tremble.Depth > 0)
                volume *= 1 - note.Tremble.Depth * (0.5f + 0.5f * MathF.Sin(time * note.Tremble.Rate * MathF.Tau));
            // Finish scales the sum, so the volume of a note counts only in relation to the
            // others.
            wave[i] *= volume * note.Volume;
        }
        if (note.Low.IsSet)
            Filter(wave, note, note.Low, keepsLow: true);
        if (note.High.IsSet)
            Filter(wave, note, note.High, keepsLow: false);
        Add(wave, note);
    }

    private void AddTone(float[] wave, Note note, Partial partial)
    {
        var instrument = note.Instrument;
        // Tones that began together would pile up to one sharp peak in every wave.
        var phase = partial.Ratio * partial.Ratio * 1.3 - 1.3;
        // The factor for one sample, chosen so that after Decay seconds the level has fallen to
        // 1/e, about 0.37.
        var fall = partial.Decay > 0 ? MathF.Exp(-1 / (partial.Decay * rate)) : 1;
        var level = partial.Level;
        var isPlain = note.Pitch.IsConstant && instrument is { Vibrato: 0, Kick: 0 };
        // The angle in radians from one sample to the next.
        var step = note.Pitch.At(0) * partial.Ratio * Math.Tau / rate;
        if (isPlain)
        {
            AddSteadyTone(wave, phase, step, level, fall);
            return;
        }
        // Below this level nothing can be heard any more, so tones that fade quickly end early.
        for (var i = 0; i < wave.Length && level > 1e-5f; i++, level *= fall)
        {
            wave[i] += (float)Math.Sin(phase) * level;
            var time = i / (float)rate;
            // The sway begins when the note has settled.
            var sway = 1 + instrument.Vibrato * MathF.Min(1, time * 3) * MathF.Sin(time * 5.2f * MathF.Tau) + instrument.Kick * MathF.Exp(-time / 0.012f);
            // The angle is summed up step by step, so a moving pitch makes no jump in the wave.
            // Past the note's length the glide stays at its last station.
            phase += note.Pitch.At(time / note.Length) * partial.Ratio * sway * Math.Tau / rate;
        }
    }

    /// <summary>Turns a pointer by the same angle again and again, which is much quicker than a sine for every sample.</summary>
    private static void AddSteadyTone(float[] wave, double phase, double step, float level, float fall)
    {
        // Both new values are worked out from the old pair before either is stored, as the rule
        // for adding angles asks.
        var (sinStep, cosStep) = Math.SinCos(step);
        var (sin, cos) = Math.SinCos(phase);
        for (var i = 0; i < wave.Length && level > 1e-5f; i++, level *= fall)
        {
            wave[i] += (float)sin * level;
            (sin, cos) = (sin * cosStep + cos * sinStep, cos * cosStep - sin * sinStep);
        }
    }

    private void AddNoise(float[] wave, Instrument instrument)
    {
        var fall = instrument.BreathDecay > 0 ? MathF.Exp(-1 / (instrument.BreathDecay * rate)) : 1;
        var level = instrument.Breath;
        for (var i = 0; i < wave.Length && level > 1e-5f; i++, level *= fall)
        {
            random = random * 1664525 + 1013904223;
            // The upper 24 bits, brought into the range from -1 to just below 1.
            wave[i] += ((random >> 8) / (float)(1 << 23) - 1) * level;
        }
    }

    /// <summary>Takes away highs or lows beyond a frequency that may move, gently and without a peak.</summary>
    private void Filter(float[] wave, Note note, Glide frequency, bool keepsLow)
    {
        const float damping = 1.4f;
        float lowMemory = 0, bandMemory = 0;
        var change = 0f;
        for (var i = 0; i < wave.Length; i++)
        {
            // The tangent is costly, so the frequency is followed only every 32 samples. It is
            // held below half the rate, where the tangent would grow without bound.
            if (i % 32 == 0)
                change = MathF.Tan(MathF.PI * MathF.Min(frequency.At(i / (note.Length * rate)), rate * 0.45f) / rate);
            // Solved for this very sample: with the band of the sample before, high frequencies would ring.
            var high = (wave[i] - (damping + change) * bandMemory - lowMemory) / (1 + change * (damping + change));
            var band = change * high + bandMemory;
            var low = change * band + lowMemory;
            (bandMemory, lowMemory) = (band + change * high, low + change * band);
            wave[i] = keepsLow ? low : high;
        }
    }

    private void Add(float[] wave, Note note)
    {
        var start = (int)(note.Start * rate);
        // Only the side turned away from gets quieter: a pan of 0.5 gives 0.5 on the left and 1 on
        // the right. With one channel the pan has no effect.
        var (toLeft, toRight) = (MathF.Min(1, 1 - note.Pan), MathF.Min(1, 1 + note.Pan));
        for (var i = 0; i < wave.Length && start + i < left.Length; i++)
        {
            left[start + i] += wave[i] * (sound.IsWide ? toLeft : 1);
            if (sound.IsWide)
                right[start + i] += wave[i] * toRight;
        }
    }

    private float[] Finish()
    {
        var length = sound.Length > 0 ? Math.Min((int)MathF.Round(sound.Length * rate), left.Length) : left.Length;
        float[][] sides = sound.IsWide ? [left, right] : [left];
        for (var side = 0; side < sides.Length; side++)
        {
            // What sounds past the end is laid over the beginning, going round again if it is
            // longer than the loop. This comes before the room, so that the tail has its echoes
            // too.
            if (sound.IsLoop)
                for (var i = length; i < left.Length; i++)
                    sides[side][i % length] += sides[side][i];
            if (sound.Room > 0)
                Reverb.Add(sides[side], sound.IsLoop ? length : left.Length, sound.Room, rate, side * 23, sound.IsLoop);
        }
        // A loop keeps its exact length, or its beat would stumble at the seam.
        if (!sound.IsLoop)
            length = Trim(sides, length);

        // Measured over both sides together, so that their balance stays; silence gets a gain of 0
        // instead of a division by zero.
        var loudest = sides.Max(s => s.Take(length).Max(MathF.Abs));
        var gain = loudest > 0 ? sound.Volume / loudest : 0;
        var result = new float[length * sides.Length];
        for (var i = 0; i < length; i++)
        {
            // A sound that is cut off ends softly all the same.
            var end = sound.IsLoop ? 1 : MathF.Min(1, (length - i) / (0.005f * rate));
            for (var side = 0; side < sides.Length; side++)
                result[i * sides.Length + side] = sides[side][i] * gain * end;
        }
        return result;
    }

    /// <summary>Leaves out the silence at the end.</summary>
    private static int Trim(float[][] sides, int length)
    {
        // The limit is 0.4 percent of the loudest sample, and all sides must be below it. In pure
        // silence nothing is smaller than 0, so nothing is cut.
        var quiet = sides.Max(s => s.Max(MathF.Abs)) * 0.004f;
        while (length > 1 && sides.All(s => MathF.Abs(s[length - 1]) < quiet))
            length--;
        return length;
    }
}
