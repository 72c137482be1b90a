using System.Numerics;

namespace Stage;

/// <summary>One sound in the mixer. Whoever touches it holds the mixer's lock.</summary>
internal sealed class Voice(SoundClip clip)
{
    /// <summary>Samples in which a change of volume is spread, so that it makes no click: 15 ms.</summary>
    private const int RampLength = AudioMixer.Rate * 15 / 1000;

    private Vector2 gain, step;
    private int rampLeft;

    public SoundClip Clip { get; } = clip;

    /// <summary>In samples of the clip.</summary>
    public double Position { get; set; }

    public float Pitch { get; set; } = 1;

    public bool Loop { get; set; }

    public bool IsPaused { get; set; }

    /// <summary>Whether it fades out, to leave when it is silent.</summary>
    public bool IsStopping { get; set; }

    /// <summary>Whether the clip has ended or the voice has been stopped.</summary>
    public bool IsDone { get; private set; }

    /// <summary>The volume at the left and the right that it moves to.</summary>
    public Vector2 Target { get; private set; }

    /// <summary>Sets the volume at once, for a sound that starts.</summary>
    public void Start(Vector2 volume) => (gain, Target, rampLeft) = (volume, volume, 0);

    public void MoveTo(Vector2 volume)
    {
        if (volume == Target)
            return;
        Target = volume;
        rampLeft = RampLength;
        step = (volume - gain) / RampLength;
    }

    /// <summary>Adds the next part of the sound to a buffer of left and right samples.</summary>
    public void AddTo(Span<float> buffer)
    {
        if (IsStopping || IsPaused)
            MoveTo(Vector2.Zero);
        var (samples, frames, channels) = (Clip.Samples, Clip.Frames, Clip.Channels);
        var advance = Pitch * Clip.Rate / (double)AudioMixer.Rate;
        for (var i = 0; i < buffer.Length; i += 2)
        {
            if (rampLeft > 0)
                gain = --rampLeft == 0 ? Target : gain + step;
            else if (IsStopping || IsPaused)
            {
                IsDone |= IsStopping;
                return;
            }
            if (Position >= frames || Position < 0)
            {
                if (!Loop || frames == 0)
                {
                    IsDone = true;
                    return;
                }
                Position = (Position % frames + frames) % frames;
            }

            var at = (int)Position;
            var next = at + 1 < frames ? at + 1 : Loop ? 0 : at;
            var share = (float)(Position - at);
            var left = Between(samples[at * channels], samples[next * channels], share);
            var right = channels == 1 ? left : Between(samples[at * channels + 1], samples[next * channels + 1], share);
            buffer[i] += left * gain.X;
            buffer[i + 1] += right * gain.Y;
            Position += advance;
        }
    }

    private static float Between(short a, short b, float share) => (a + (b - a) * share) / short.MaxValue;
}
