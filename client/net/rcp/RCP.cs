using System.Buffers.Binary;

namespace BrixGame.Net;

/// <summary>
/// An ordered stream that repeats ahead of time: every packet carries, behind its new segment, copies of the ones before,
/// so that a single loss is made good by the next packet. What is still missing then is sent again by the clock.
/// </summary>
public sealed partial class RCP
{
    public const int MTU_DEFAULT = 1400;
    public const int TAIL_SIZE = 10;
    public const int OVERHEAD_SIZE = 4;
    // Counted from the packet's end.
    public const int OFFSET_TAIL_CONV = -10;
    public const int OFFSET_TAIL_UNA = -6;
    public const int OFFSET_TAIL_CHECKSUM = -4;

    /// <summary>Numbers wrap after 65535: a segment counts as ahead only up to this distance, else as old.</summary>
    private const int MaxAhead = 5000;

    private readonly Queue<Segment> mSendQueue = new();
    private readonly ArqArray<Segment> mSentQueue = new();
    private readonly ArqArray<Segment> mReceivedQueue = new();
    private readonly Dictionary<ushort, Segment> mReceivingQueue = [];
    private readonly SwitchQueue<ArraySegment<byte>> mInputQueue = new();
    private readonly byte[] mUnaSendBuffer = new byte[MTU_DEFAULT];
    private readonly byte[] mSendBuffer = new byte[2 * MTU_DEFAULT];
    private readonly Configure mConfigure = Configure.ModeDefault;

    private uint mMtu;
    private uint mMaxResend;
    private uint mConv;
    private ushort mUna;
    private ushort mSendNextSN;
    private ushort mRecvNextSN;
    private uint mCheckRecvQueue;
    private uint mLastFastUpdate;
    private uint mLastSendUnaTime;

    public RCP(uint conv)
    {
        Reset();
        mConv = conv;
    }

    /// <summary>Sends a finished packet. Its bytes are valid only during the call.</summary>
    public Action<RCP, ArraySegment<byte>>? OutputAction { get; set; }

    /// <summary>Whether only the peer's acknowledgements are taken in, and none of its segments are kept.</summary>
    public bool OnlySends { get; set; }

    /// <summary>Segments can be read.</summary>
    public Action<RCP>? EventPacketReceived { get; set; }

    public uint PacketPayloadSize => mMtu - TAIL_SIZE;
    public uint SegmentPayloadSize => PacketPayloadSize / mMaxResend - OVERHEAD_SIZE;
    public int SendQueueSize => mSendQueue.Count;
    public int SentQueueSize => mSentQueue.Length;
    public int ReceivingQueueSize => mReceivingQueue.Count;
    public int ReceivedQueueSize => mReceivedQueue.Length;

    public static uint segment_checksum(byte[] data, int offset, int size) => ARQ.segment_checksum(data, offset, size);

    public static int GetSegmentSize(int size) => size + OVERHEAD_SIZE;

    public void Reset()
    {
        mMtu = MTU_DEFAULT;
        mMaxResend = mConfigure.redundantNum;
        mConv = 0;
        mUna = mSendNextSN = mRecvNextSN = 0;
        mCheckRecvQueue = mLastFastUpdate = mLastSendUnaTime = 0;
        mSendQueue.Clear();
        mSentQueue.Clear();
        mReceivedQueue.Clear();
        mReceivingQueue.Clear();
    }

    /// <summary>Queues a copy of a received packet for the next update. May be called from any thread.</summary>
    public void SafeInput(ArraySegment<byte> packet) => mInputQueue.Push(DatagramPool.Copy(packet));

    /// <summary>Queues one segment; answers false when the bytes do not fit into one.</summary>
    public bool Send(ArraySegment<byte> data)
    {
        if (data.Count > SegmentPayloadSize)
            return false;

        mSendQueue.Enqueue(new Segment(mSendNextSN++, data));
        return true;
    }

    /// <summary>Queues bytes of any length, cut into segments.</summary>
    public bool SendBig(ArraySegment<byte> data)
    {
        while (data.Count > 0)
        {
            int size = Math.Min(data.Count, (int)SegmentPayloadSize);
            Send(data[..size]);
            data = data[size..];
        }
        return true;
    }

    /// <summary>Takes the segments that have arrived in order, or null when there is none.</summary>
    public List<Segment>? Receive()
    {
        if (mCheckRecvQueue != 0 && mReceivingQueue.Count > 0)
        {
            mCheckRecvQueue = 0;
            while (mReceivingQueue.Remove(mRecvNextSN, out Segment? held))
            {
                mReceivedQueue.Add(held);
                mRecvNextSN++;
            }
        }
        if (mReceivedQueue.Length == 0)
            return null;

        List<Segment> segments = [.. mReceivedQueue];
        mReceivedQueue.Clear();
        return segments;
    }

    public void Update(uint time)
    {
        mInputQueue.Switch();
        while (!mInputQueue.Empty)
        {
            ArraySegment<byte> packet = mInputQueue.Pop();
            Input(packet);
            DatagramPool.Return(packet);
        }

        Flush(time);
        if (time - mLastSendUnaTime > mConfigure.unaSendInterval)
        {
            mLastSendUnaTime = time;
            SendUna();
        }
        if (time - mLastFastUpdate > mConfigure.fastUpdateInterval)
        {
            mLastFastUpdate = time;
            FastUpdate(time);
        }

        if (mReceivedQueue.Length == 0)
            return;
        if (EventPacketReceived is { } received)
            received(this);
        else
            mReceivedQueue.Clear();
    }

    /// <summary>Takes in one packet. A damaged or foreign one changes nothing.</summary>
    public void Input(ArraySegment<byte> packet)
    {
        if (packet.Count < TAIL_SIZE)
            return;

        ReadOnlySpan<byte> segments = packet.AsSpan(0, packet.Count - TAIL_SIZE);
        ReadOnlySpan<byte> tail = packet.AsSpan(segments.Length);
        uint checksum = BinaryPrimitives.ReadUInt32LittleEndian(tail[(TAIL_SIZE + OFFSET_TAIL_CHECKSUM)..]);
        if (BinaryPrimitives.ReadUInt32LittleEndian(tail) != mConv || checksum != segment_checksum(packet.Array!, packet.Offset, segments.Length))
            return;

        mUna = BinaryPrimitives.ReadUInt16LittleEndian(tail[(TAIL_SIZE + OFFSET_TAIL_UNA)..]);
        if (OnlySends)
            return;

        // A header that ends at the tail is no segment: acknowledgements look like that.
        while (segments.Length > OVERHEAD_SIZE)
        {
            ushort sn = BinaryPrimitives.ReadUInt16LittleEndian(segments);
            int size = BinaryPrimitives.ReadUInt16LittleEndian(segments[2..]);
            if (segments.Length < GetSegmentSize(size))
                break;

            TakeIn(sn, segments.Slice(OVERHEAD_SIZE, size));
            segments = segments[GetSegmentSize(size)..];
        }

        if (mReceivedQueue.Length > 0 || mReceivingQueue.ContainsKey(mRecvNextSN))
            mCheckRecvQueue++;
    }

    private void TakeIn(ushort sn, ReadOnlySpan<byte> data)
    {
        int ahead = (ushort)(sn - mRecvNextSN);
        if (ahead == 0)
        {
            mReceivedQueue.Add(new Segment(sn, data));
            mReceivingQueue.Remove(sn);
            mRecvNextSN++;
        }
        else if (ahead <= MaxAhead && !mReceivingQueue.ContainsKey(sn))
        {
            mReceivingQueue.Add(sn, new Segment(sn, data));
            mCheckRecvQueue++;
        }
    }

    /// <summary>Sends every new segment that the peer can take in yet.</summary>
    private void Flush(uint time)
    {
        while (mSendQueue.TryPeek(out Segment? segment) && (ushort)(segment.sn - mUna) <= MaxAhead)
        {
            mSendQueue.Dequeue();
            FlushPacket(segment, time);
            mSentQueue.Add(segment);
        }
    }

    /// <summary>Sends a new segment, and copies of the newest ones before it.</summary>
    private void FlushPacket(Segment segment, uint time)
    {
        int offset = Append(segment, 0, time);
        for (int k = 1; k <= mMaxResend && k <= mSentQueue.Length; k++)
        {
            if (!AppendCopy(mSentQueue[mSentQueue.Length - k], ref offset, time))
                break;
        }
        Finish(offset, time);
    }

    /// <summary>Sends an overdue segment, and copies of the ones that follow it in the list from <paramref name="start"/> on.</summary>
    private void FlushResendPacket(ArqArray<Segment> list, int start, Segment segment, uint time)
    {
        int offset = Append(segment, 0, time);
        for (int i = start; i < start + mMaxResend && i < list.Length; i++)
        {
            if (!AppendCopy(list[i], ref offset, time))
                break;
        }
        Finish(offset, time);
    }

    private bool AppendCopy(Segment segment, ref int offset, uint time)
    {
        if (offset + GetSegmentSize(segment.data.Length) > PacketPayloadSize)
            return false;

        segment.sndnum++;
        offset = Append(segment, offset, time);
        return true;
    }

    private int Append(Segment segment, int offset, uint time)
    {
        segment.sndts = time;
        Span<byte> place = mSendBuffer.AsSpan(offset);
        BinaryPrimitives.WriteUInt16LittleEndian(place, segment.sn);
        BinaryPrimitives.WriteUInt16LittleEndian(place[2..], (ushort)segment.data.Length);
        segment.data.CopyTo(place[OVERHEAD_SIZE..]);
        return offset + GetSegmentSize(segment.data.Length);
    }

    private void Finish(int offset, uint time)
    {
        mLastSendUnaTime = time;
        Output(mSendBuffer, offset);
    }

    private void SendUna()
    {
        mUnaSendBuffer.AsSpan(0, OVERHEAD_SIZE).Clear();
        Output(mUnaSendBuffer, OVERHEAD_SIZE);
    }

    /// <summary>Puts the tail behind the segments and sends the packet.</summary>
    private void Output(byte[] buffer, int offset)
    {
        Span<byte> tail = buffer.AsSpan(offset, TAIL_SIZE);
        BinaryPrimitives.WriteUInt32LittleEndian(tail, mConv);
        BinaryPrimitives.WriteUInt16LittleEndian(tail[(TAIL_SIZE + OFFSET_TAIL_UNA)..], mRecvNextSN);
        BinaryPrimitives.WriteUInt32LittleEndian(tail[(TAIL_SIZE + OFFSET_TAIL_CHECKSUM)..], segment_checksum(buffer, 0, offset));
        OutputAction?.Invoke(this, new ArraySegment<byte>(buffer, 0, offset + TAIL_SIZE));
    }

    /// <summary>Forgets what the peer has, and sends again what it should have by now.</summary>
    private void FastUpdate(uint time)
    {
        int acknowledged = 0;
        while (acknowledged < mSentQueue.Length && IsAcknowledged(mSentQueue[acknowledged]))
            acknowledged++;
        mSentQueue.RemoveFront(acknowledged);

        uint resent = 0;
        for (int i = 0; i < mSentQueue.Length && resent <= mConfigure.unaResendPacketNum; i++)
        {
            Segment segment = mSentQueue[i];
            if (time - segment.sndts <= mConfigure.resendInterval)
                continue;

            FlushResendPacket(mSentQueue, i + 1, segment, time);
            resent++;
        }
    }

    private bool IsAcknowledged(Segment segment) => (short)(mUna - segment.sn) > 0;
}
