namespace Stage;

/// <summary>A draw's place in the order, in two numbers that compare fast.</summary>
internal readonly struct DrawKey : IComparable<DrawKey>
{
    private readonly ulong major, minor;

    public DrawKey(in DrawItem item, int number)
    {
        var layer = (ulong)(ushort)(Math.Clamp(item.SortingLayer, short.MinValue, short.MaxValue) - short.MinValue);
        var order = (ulong)(uint)(item.SortingOrder ^ int.MinValue);
        var queue = (ulong)Math.Clamp(item.Queue, 0, ushort.MaxValue);
        major = layer << 48 | order << 16 | queue;

        // A float's bits count like a number once the negative ones are turned around.
        var bits = BitConverter.SingleToUInt32Bits(item.Queue < 2500 ? item.Depth : -item.Depth);
        bits = (bits & 0x80000000) != 0 ? ~bits : bits | 0x80000000;
        minor = (ulong)bits << 32 | (uint)number;
    }

    /// <summary>The draw's number in its queue.</summary>
    public int Item => (int)(uint)minor;

    public int CompareTo(DrawKey other)
    {
        var by = major.CompareTo(other.major);
        return by != 0 ? by : minor.CompareTo(other.minor);
    }
}
