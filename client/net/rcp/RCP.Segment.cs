namespace BrixGame.Net;

public sealed partial class RCP
{
    /// <summary>A numbered piece of the stream.</summary>
    public sealed class Segment(ushort sn, ReadOnlySpan<byte> data)
    {
        public readonly ushort sn = sn;
        public readonly byte[] data = data.ToArray();

        /// <summary>How often it rode along with a later one.</summary>
        public uint sndnum;

        /// <summary>When it was last sent, alone or with another.</summary>
        public uint sndts;
    }
}
