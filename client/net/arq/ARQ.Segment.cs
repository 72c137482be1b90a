namespace BrixGame.Net;

public sealed partial class ARQ
{
    /// <summary>One piece of a message, with its header and what its repetition needs. Segments are reused.</summary>
    public sealed class Segment
    {
        /// <summary>The data of segments that only acknowledge or probe.</summary>
        public static readonly byte[] s_EmptyBuffer = [];

        public uint conv;
        public uint cmd;
        /// <summary>How many fragments of the same message follow.</summary>
        public uint frg;
        public uint wnd;
        public uint ts;
        public uint sn;
        public uint una;
        public uint checksum;

        /// <summary>When to send it again.</summary>
        public uint resendts;
        public uint rto;
        /// <summary>How many later segments were acknowledged before this one.</summary>
        public uint fastack;
        /// <summary>How often it was sent.</summary>
        public uint xmit;

        public byte[] data;
        public int data_length;

        public Segment(int size)
        {
            data = size >= 1 ? new byte[size] : s_EmptyBuffer;
            data_length = size;
        }

        /// <summary>Writes the header; returns its size.</summary>
        public int encode(byte[] ptr, int offset)
        {
            int start = offset;
            offset += iarq_encode32u(ptr, offset, conv);
            offset += iarq_encode8u(ptr, offset, (byte)cmd);
            offset += iarq_encode8u(ptr, offset, (byte)frg);
            offset += iarq_encode16u(ptr, offset, (ushort)wnd);
            offset += iarq_encode32u(ptr, offset, ts);
            offset += iarq_encode32u(ptr, offset, sn);
            offset += iarq_encode32u(ptr, offset, una);
            offset += iarq_encode32u(ptr, offset, checksum);
            offset += iarq_encode32u(ptr, offset, (uint)data_length);
            return offset - start;
        }

        /// <summary>Reads the header; returns the offset behind it.</summary>
        public int decode(byte[] ptr, int offset)
        {
            offset += iarq_decode32u(ptr, offset, out conv);
            offset += iarq_decode8u(ptr, offset, out byte command);
            offset += iarq_decode8u(ptr, offset, out byte fragments);
            offset += iarq_decode16u(ptr, offset, out ushort window);
            offset += iarq_decode32u(ptr, offset, out ts);
            offset += iarq_decode32u(ptr, offset, out sn);
            offset += iarq_decode32u(ptr, offset, out una);
            offset += iarq_decode32u(ptr, offset, out checksum);
            offset += iarq_decode32u(ptr, offset, out uint length);
            (cmd, frg, wnd, data_length) = (command, fragments, window, (int)length);
            return offset;
        }
    }
}
