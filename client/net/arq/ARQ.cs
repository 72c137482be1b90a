namespace BrixGame.Net;

/// <summary>
/// Turns the unreliable datagrams of one conversation into an ordered stream of whole messages. It knows neither
/// socket nor clock: datagrams come in through <see cref="Input(byte[], int, int)"/> and leave through the output
/// callback, and the owner says what time it is. Everything runs on the owner's thread.
/// </summary>
public sealed partial class ARQ
{
    /// <summary>Least time-out of a repetition in no-delay mode; times are in milliseconds.</summary>
    public const int IARQ_RTO_NDL = 30;
    public const int IARQ_RTO_MIN = 100;
    public const int IARQ_RTO_DEF = 200;
    public const int IARQ_RTO_MAX = 60000;

    /// <summary>A piece of a message.</summary>
    public const int IARQ_CMD_PUSH = 81;
    /// <summary>Acknowledges one piece.</summary>
    public const int IARQ_CMD_ACK = 82;
    /// <summary>Asks for the peer's receive window.</summary>
    public const int IARQ_CMD_WASK = 83;
    /// <summary>Tells the own receive window.</summary>
    public const int IARQ_CMD_WINS = 84;

    public const int IARQ_ASK_SEND = 1;
    public const int IARQ_ASK_TELL = 2;

    public const int IARQ_WND_SND = 32;
    public const int IARQ_WND_RCV = 32;
    public const int IARQ_MTU_DEF = 1400;
    public const int IARQ_INTERVAL = 100;
    public const int IARQ_OVERHEAD = 28;
    public const int IARQ_THRESH_INIT = 2;
    public const int IARQ_THRESH_MIN = 2;
    public const int IARQ_PROBE_INIT = 7000;
    public const int IARQ_PROBE_LIMIT = 120000;

    /// <summary>The number of following fragments travels as one byte.</summary>
    private const int MaxFragments = 256;

    /// <summary>A clock that is this far from the next flush was set anew or stood still; the flushes start again from it.</summary>
    private const int ClockJump = 10000;

    internal uint conv, mtu, mss;
    internal uint snd_una, snd_nxt, rcv_nxt;
    internal uint ssthresh;
    internal uint rx_rttval, rx_srtt, rx_rto, rx_minrto;
    internal uint snd_wnd, rcv_wnd, rmt_wnd, cwnd, incr;
    internal uint probe, ts_probe, probe_wait;
    internal uint current, interval, ts_flush;
    internal uint nodelay, updated;
    internal int fastresend, nocwnd;

    internal readonly Queue<Segment> snd_queue = new(128);
    internal readonly ArqArray<Segment> snd_buf = new(128);
    internal readonly ArqArray<Segment> rcv_buf = new(128);
    internal readonly ArqArray<Segment> rcv_queue = new(128);
    /// <summary>What is still to be acknowledged: sequence number and time by turns.</summary>
    internal readonly ArqArray<uint> acklist = new(128);
    internal readonly ArqArray<Segment> buffered_segments = new(16);

    private byte[] buffer;
    private readonly Action<byte[], int> output;

    private readonly Segment CacheSegment = new(0);

    public ARQ(uint conv, Action<byte[], int> output)
    {
        this.conv = conv;
        this.output = output;

        mtu = IARQ_MTU_DEF;
        mss = mtu - IARQ_OVERHEAD;
        buffer = new byte[3 * (mtu + IARQ_OVERHEAD)];
        ssthresh = IARQ_THRESH_INIT;
        rx_rto = IARQ_RTO_DEF;
        rx_minrto = IARQ_RTO_MIN;
        snd_wnd = IARQ_WND_SND;
        rcv_wnd = IARQ_WND_RCV;
        rmt_wnd = IARQ_WND_RCV;
        interval = IARQ_INTERVAL;
        ts_flush = IARQ_INTERVAL;
    }

    /// <summary>Whether there is nothing to send, to repeat or to find out, so that updates can wait.</summary>
    public bool IsIdle => snd_buf.Length == 0 && snd_queue.Count == 0 && acklist.Length == 0 && probe == 0 && rmt_wnd != 0;

    public static uint _imin_(uint a, uint b) => Math.Min(a, b);

    public static uint _imax_(uint a, uint b) => Math.Max(a, b);

    public static uint _ibound_(uint lower, uint middle, uint upper) => _imin_(_imax_(lower, middle), upper);

    /// <summary>How much later one time or sequence number is than another, however often the counter has wrapped.</summary>
    public static int _itimediff(uint later, uint earlier) => unchecked((int)(later - earlier));

    public static T[] append<T>(T[] a, T[] b) => [.. a, .. b];

    /// <summary>Queues a message; it leaves with one of the next updates.</summary>
    public int Send(byte[] buffer) => Send(buffer, 0, buffer.Length);

    /// <inheritdoc cref="Send(byte[])"/>
    /// <returns>0, -1 for an empty message, or -2 for one that the peer's window could never hold whole.</returns>
    public int Send(byte[] buffer, int index, int length)
    {
        ReadOnlySpan<byte> message = buffer.AsSpan(index, length);
        int refusal = Admit(length, out int count);
        if (refusal < 0)
            return refusal;

        for (int i = 0; i < count; i++)
        {
            Segment seg = AllocateSegment(Math.Min(message.Length, (int)mss));
            message[..seg.data_length].CopyTo(seg.data);
            message = message[seg.data_length..];
            Enqueue(seg, following: count - 1 - i);
        }
        return 0;
    }

    /// <summary>Queues several ranges, joined, as one message.</summary>
    /// <inheritdoc cref="Send(byte[], int, int)"/>
    public int Send(ArqArray<ArraySegment<byte>> ranges)
    {
        int length = 0;
        for (int i = 0; i < ranges.Length; i++)
            length += ranges[i].Count;

        int refusal = Admit(length, out int count);
        if (refusal < 0)
            return refusal;

        int next = 0;
        ArraySegment<byte> range = ranges[0];
        for (int i = 0; i < count; i++)
        {
            Segment seg = AllocateSegment(Math.Min(length, (int)mss));
            for (int filled = 0; filled < seg.data_length;)
            {
                while (range.Count == 0)
                    range = ranges[++next];

                int size = Math.Min(range.Count, seg.data_length - filled);
                range.AsSpan(0, size).CopyTo(seg.data.AsSpan(filled));
                range = range[size..];
                filled += size;
            }
            Enqueue(seg, following: count - 1 - i);
            length -= seg.data_length;
        }
        return 0;
    }

    /// <summary>The size of the next whole message, or -1.</summary>
    public int PeekSize()
    {
        if (rcv_queue.Length == 0)
            return -1;

        Segment first = rcv_queue[0];
        if (first.frg == 0)
            return first.data_length;
        if (rcv_queue.Length < first.frg + 1)
            return -1;

        int size = 0;
        for (int i = 0; i < rcv_queue.Length; i++)
        {
            size += rcv_queue[i].data_length;
            if (rcv_queue[i].frg == 0)
                break;
        }
        return size;
    }

    /// <summary>Whether a whole message with any content waits.</summary>
    public bool Available() => PeekSize() > 0;

    /// <summary>Copies the next message out.</summary>
    /// <returns>Its size, or -1: nothing there, -2: not whole yet, -3: the buffer is too small.</returns>
    public int Recv(byte[] buffer) => Recv(buffer.AsSpan());

    /// <inheritdoc cref="Recv(byte[])"/>
    public int Recv(Span<byte> buffer)
    {
        if (rcv_queue.Length == 0)
            return -1;

        int size = PeekSize();
        if (size < 0)
            return -2;
        if (size > buffer.Length)
            return -3;

        bool recover = rcv_queue.Length >= rcv_wnd;
        int copied = 0, count = 0;
        bool last = false;
        while (!last && count < rcv_queue.Length)
        {
            Segment seg = rcv_queue[count++];
            seg.data.AsSpan(0, seg.data_length).CopyTo(buffer[copied..]);
            copied += seg.data_length;
            last = seg.frg == 0;
            ReleaseSegment(seg);
        }
        FinishRecv(count, recover);
        return copied;
    }

    /// <summary>Hands out the fragments of the next message as they are; their arrays belong to the caller from then on.</summary>
    /// <returns>The message's size, or -1: nothing there, -2: not whole yet.</returns>
    public int Recv(ArqArray<ArraySegment<byte>> ranges)
    {
        if (rcv_queue.Length == 0)
            return -1;
        if (PeekSize() < 0)
            return -2;

        bool recover = rcv_queue.Length >= rcv_wnd;
        int size = 0, count = 0;
        bool last = false;
        while (!last && count < rcv_queue.Length)
        {
            Segment seg = rcv_queue[count++];
            ranges.Add(new ArraySegment<byte>(seg.data, 0, seg.data_length));
            size += seg.data_length;
            last = seg.frg == 0;
        }
        FinishRecv(count, recover);
        return size;
    }

    public int Input(byte[] data) => Input(data, 0, data.Length);

    /// <summary>Takes in one received datagram. A damaged one changes nothing.</summary>
    /// <returns>0, or -1: another conversation, -2: a length beyond the datagram, -3: an unknown command.</returns>
    public int Input(byte[] data, int index, int size)
    {
        if (size < IARQ_OVERHEAD || !check(data, index, size))
            return 0;

        uint old_una = snd_una;
        int end = index + size;
        while (end - index >= IARQ_OVERHEAD)
        {
            index += iarq_decode32u(data, index, out uint segConv);
            if (segConv != conv)
                return -1;

            index += iarq_decode8u(data, index, out byte cmd);
            index += iarq_decode8u(data, index, out byte frg);
            index += iarq_decode16u(data, index, out ushort wnd);
            index += iarq_decode32u(data, index, out uint ts);
            index += iarq_decode32u(data, index, out uint sn);
            index += iarq_decode32u(data, index, out uint una);
            index += iarq_decode32u(data, index, out uint checksum);
            index += iarq_decode32u(data, index, out uint length);
            if (length > (uint)(end - index))
                return -2;
            if (cmd is < IARQ_CMD_PUSH or > IARQ_CMD_WINS)
                return -3;

            rmt_wnd = wnd;
            parse_una(una);
            shrink_buf();

            switch (cmd)
            {
                case IARQ_CMD_ACK:
                    if (_itimediff(current, ts) >= 0)
                        update_ack(_itimediff(current, ts));
                    parse_ack(sn);
                    shrink_buf();
                    break;

                case IARQ_CMD_PUSH when _itimediff(sn, rcv_nxt + rcv_wnd) < 0:
                    ack_push(sn, ts);
                    if (_itimediff(sn, rcv_nxt) >= 0)
                    {
                        Segment seg = AllocateSegment((int)length);
                        (seg.conv, seg.cmd, seg.frg, seg.wnd) = (segConv, cmd, frg, wnd);
                        (seg.ts, seg.sn, seg.una, seg.checksum) = (ts, sn, una, checksum);
                        Buffer.BlockCopy(data, index, seg.data, 0, (int)length);
                        parse_data(seg);
                    }
                    break;

                case IARQ_CMD_WASK:
                    probe |= IARQ_ASK_TELL;
                    break;
            }
            index += (int)length;
        }

        if (_itimediff(snd_una, old_una) > 0 && cwnd < rmt_wnd)
            WidenCongestionWindow();
        return 0;
    }

    /// <summary>Moves the clock and sends what is due. The first call arms the engine: nothing leaves before it.</summary>
    public void Update(uint current)
    {
        this.current = current;
        if (updated == 0)
        {
            updated = 1;
            ts_flush = current;
        }

        int slap = _itimediff(current, ts_flush);
        if (slap is >= ClockJump or < -ClockJump)
        {
            ts_flush = current;
            slap = 0;
        }
        if (slap < 0)
            return;

        ts_flush += interval;
        if (_itimediff(current, ts_flush) >= 0)
            ts_flush = current + interval;
        flush();
    }

    /// <summary>When <see cref="Update"/> has to be called next, if nothing is sent or received before.</summary>
    public uint Check(uint current)
    {
        if (updated == 0)
            return current;

        uint flushAt = ts_flush;
        if (_itimediff(current, flushAt) is >= ClockJump or < -ClockJump)
            flushAt = current;
        if (_itimediff(current, flushAt) >= 0)
            return current;

        int minimal = _itimediff(flushAt, current);
        for (int i = 0; i < snd_buf.Length; i++)
        {
            int wait = _itimediff(snd_buf[i].resendts, current);
            if (wait <= 0)
                return current;

            minimal = Math.Min(minimal, wait);
        }
        return current + Math.Min((uint)minimal, interval);
    }

    /// <summary>How many segments the peer has not acknowledged yet.</summary>
    public int WaitSnd() => snd_buf.Length + snd_queue.Count;

    /// <summary>How many received segments wait to be read.</summary>
    public int WaitRcv() => rcv_queue.Length + rcv_buf.Length;

    /// <summary>Sets the size of the largest datagram; below 50 bytes nothing changes and the answer is -1.</summary>
    public int SetMtu(int mtu)
    {
        if (mtu < 50)
            return -1;

        buffer = new byte[3 * (mtu + IARQ_OVERHEAD)];
        this.mtu = (uint)mtu;
        mss = this.mtu - IARQ_OVERHEAD;
        return 0;
    }

    public int Interval(int interval)
    {
        this.interval = (uint)Math.Clamp(interval, 10, 5000);
        return 0;
    }

    /// <summary>Tunes the engine; a value below its range leaves its setting as it is.</summary>
    public int NoDelay(int nodelay, int interval, int resend, int nc)
    {
        if (nodelay >= 1)
        {
            this.nodelay = (uint)nodelay;
            rx_minrto = IARQ_RTO_NDL;
        }
        if (interval >= 0)
            Interval(interval);
        if (resend >= 0)
            fastresend = resend;
        if (nc >= 0)
            nocwnd = nc;
        return 0;
    }

    /// <summary>Sets the windows, in segments. Both ends of a conversation use the same ones.</summary>
    public int WndSize(int sndwnd, int rcvwnd)
    {
        if (sndwnd >= 1)
            snd_wnd = (uint)sndwnd;
        if (rcvwnd >= 1)
            rcv_wnd = (uint)rcvwnd;
        return 0;
    }

    /// <summary>Decides whether a message can travel, and in how many fragments.</summary>
    private int Admit(int length, out int count)
    {
        count = length < mss ? 1 : (int)((length + mss - 1) / mss);
        if (length == 0)
            return -1;

        // A message is read once it is whole: one that exceeds the window would hold up everything behind it for ever.
        return count > Math.Min(rcv_wnd, MaxFragments) ? -2 : 0;
    }

    private void Enqueue(Segment seg, int following)
    {
        seg.frg = (uint)following;
        snd_queue.Enqueue(seg);
    }

    private void FinishRecv(int count, bool recover)
    {
        rcv_queue.RemoveFront(count);
        MoveReadySegments();
        if (recover && rcv_queue.Length < rcv_wnd)
            probe |= IARQ_ASK_TELL;
    }

    private void MoveReadySegments()
    {
        int count = 0;
        while (count < rcv_buf.Length && rcv_buf[count].sn == rcv_nxt && rcv_queue.Length < rcv_wnd)
        {
            rcv_queue.Add(rcv_buf[count++]);
            rcv_nxt++;
        }
        rcv_buf.RemoveFront(count);
    }

    private void parse_data(Segment newseg)
    {
        uint sn = newseg.sn;
        if (_itimediff(sn, rcv_nxt) < 0 || _itimediff(sn, rcv_nxt + rcv_wnd) >= 0)
        {
            ReleaseSegment(newseg);
            return;
        }

        int place = rcv_buf.Length;
        while (place > 0 && _itimediff(sn, rcv_buf[place - 1].sn) < 0)
            place--;

        if (place > 0 && rcv_buf[place - 1].sn == sn)
            ReleaseSegment(newseg);
        else
            rcv_buf.InsertAt(newseg, place);

        MoveReadySegments();
    }

    private void parse_una(uint una)
    {
        int count = 0;
        while (count < snd_buf.Length && _itimediff(una, snd_buf[count].sn) > 0)
            ReleaseSegment(snd_buf[count++]);
        snd_buf.RemoveFront(count);
    }

    private void parse_ack(uint sn)
    {
        if (_itimediff(sn, snd_una) < 0 || _itimediff(sn, snd_nxt) >= 0)
            return;

        for (int i = 0; i < snd_buf.Length; i++)
        {
            if (snd_buf[i].sn == sn)
            {
                ReleaseSegment(snd_buf.RemoveAt2(i));
                return;
            }
            snd_buf[i].fastack++;
        }
    }

    private void shrink_buf() => snd_una = snd_buf.Length > 0 ? snd_buf[0].sn : snd_nxt;

    private void update_ack(int rtt)
    {
        var sample = (uint)rtt;
        if (rx_srtt == 0)
        {
            rx_srtt = sample;
            rx_rttval = sample / 2;
        }
        else
        {
            uint delta = sample > rx_srtt ? sample - rx_srtt : rx_srtt - sample;
            rx_rttval = (3 * rx_rttval + delta) / 4;
            rx_srtt = _imax_(1, (7 * rx_srtt + sample) / 8);
        }
        rx_rto = _ibound_(rx_minrto, rx_srtt + _imax_(1, 4 * rx_rttval), IARQ_RTO_MAX);
    }

    private void ack_push(uint sn, uint ts)
    {
        acklist.Add(sn);
        acklist.Add(ts);
    }

    private (uint Sn, uint Ts) ack_get(int p) => (acklist[2 * p], acklist[2 * p + 1]);

    private uint wnd_unused() => rcv_queue.Length < rcv_wnd ? rcv_wnd - (uint)rcv_queue.Length : 0;

    private Segment AllocateSegment(int size)
    {
        Segment seg = buffered_segments.Length > 0 ? buffered_segments.PopLast() : new Segment((int)mtu - IARQ_OVERHEAD);
        // A peer may cut its messages into larger pieces than we do.
        if (seg.data.Length < size)
            seg.data = new byte[size];
        seg.data_length = size;
        return seg;
    }

    private void ReleaseSegment(Segment seg) => buffered_segments.Add(seg);
}
