namespace Stage;

/// <summary>What clips and curves share.</summary>
internal static class Clips
{
    /// <summary>The place within the length that a running time means.</summary>
    public static float Wrap(float time, float length, WrapMode mode)
    {
        if (length <= 0)
            return 0;
        switch (mode)
        {
            case WrapMode.Loop:
                time %= length;
                return time < 0 ? time + length : time;
            case WrapMode.PingPong:
                time = MathF.Abs(time) % (length * 2);
                return time > length ? length * 2 - time : time;
            default:
                return Math.Clamp(time, 0, length);
        }
    }
}
