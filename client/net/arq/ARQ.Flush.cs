/*
 * Packs each flush's acknowledgements, window probes and data segments one after another into the
 * shared buffer, where every step goes on from the offset the last one returned. When the next
 * piece would not fit, the bytes so far go to write and the offset returns to 0. The congestion
 * window helps to limit how many queued segments are admitted: Input widens it when snd_una
 * advances, and flush narrows it after sending.
 */
namespace BrixGame.Net;

// What leaves at a flush, and how much of it the network can bear.
public sealed partial class ARQ
{
    private void flush()
    {
        if (updated == 0)
            return;

        // One header without data serves acknowledgements and probes alike; acknowledgements go
        // first because FlushProbes overwrites cmd.
        Segment head = CacheSegment;
        (head.conv, head.cmd, head.wnd, head.una) = (conv, IARQ_CMD_ACK, wnd_unused(), rcv_nxt);

        int offset = FlushAcknowledgements(head);
        offset = FlushProbes(head, offset);
        AdmitSegments(head.wnd);
        offset = FlushSegments(head.wnd, offset, out bool lost, out int change);
        // Sends the remainder; write ignores a size of 0, so a flush with nothing due stays
        // silent.
        write(buffer, offset);

        NarrowCongestionWindow(lost, change);
    }

    private int FlushAcknowledgements(Segment head)
    {
        int offset = 0;
        // Two entries make one acknowledgement. The time goes back as it came, because the peer's
        // Input measures the round trip from it.
        int count = acklist.Length / 2;
        for (int p = 0; p < count; p++)
        {
            (head.sn, head.ts) = ack_get(p);
            offset = AppendHeader(head, offset);
        }
        acklist.Clear();
        return offset;
    }

    /// <summary>Asks a peer whose window is closed whether it has opened again, at growing intervals, and answers such questions.</summary>
    private int FlushProbes(Segment head, int offset)
    {
        if (rmt_wnd != 0)
        {
            ts_probe = 0;
            probe_wait = 0;
        }
        else if (probe_wait == 0)
        {
            probe_wait = IARQ_PROBE_INIT;
            ts_probe = current + probe_wait;
        }
        else if (_itimediff(current, ts_probe) >= 0)
        {
            probe_wait = _imax_(probe_wait, IARQ_PROBE_INIT);
            // The wait grows by half each time, from 7000 to 10500 to 15750 ms, up to 120000.
            probe_wait = _imin_(probe_wait + probe_wait / 2, IARQ_PROBE_LIMIT);
            ts_probe = current + probe_wait;
            probe |= IARQ_ASK_SEND;
        }

        if ((probe & IARQ_ASK_SEND) != 0)
        {
            head.cmd = IARQ_CMD_WASK;
            offset = AppendHeader(head, offset);
        }
        if ((probe & IARQ_ASK_TELL) != 0)
        {
            head.cmd = IARQ_CMD_WINS;
            offset = AppendHeader(head, offset);
        }
        probe = 0;
        return offset;
    }

    private int AppendHeader(Segment head, int offset)
    {
        // With an mtu of 1400, 50 headers of 28 bytes fit exactly, and the next one starts a new
        // datagram.
        if (offset + IARQ_OVERHEAD > mtu)
        {
            write(buffer, offset);
            offset = 0;
        }
        return offset + head.encode(buffer, offset);
    }

    /// <summary>Moves queued segments into the send window, as far as it reaches.</summary>
    private void AdmitSegments(uint wnd)
    {
        uint window = _imin_(snd_wnd, rmt_wnd);
        if (nocwnd == 0)
            window = _imin_(window, cwnd);

        // With snd_una at 10 and a window of 4, numbers 10 to 13 get in; the signed difference
        // still holds when the counter wraps.
        while (snd_queue.Count > 0 && _itimediff(snd_nxt, snd_una + window) < 0)
        {
            Segment seg = snd_queue.Dequeue();
            (seg.conv, seg.cmd, seg.wnd, seg.ts) = (conv, IARQ_CMD_PUSH, wnd, current);
            (seg.sn, seg.una, seg.resendts, seg.rto) = (snd_nxt++, rcv_nxt, current, rx_rto);
            (seg.fastack, seg.xmit) = (0, 0);
            snd_buf.Add(seg);
        }
    }

    /// <summary>Sends the segments of the window that are new, overdue or passed by later acknowledgements.</summary>
    private int FlushSegments(uint wnd, int offset, out bool lost, out int change)
    {
        uint resent = FastResendThreshold;
        uint rtomin = nodelay == 0 ? rx_rto / 8 : 0;
        lost = false;
        change = 0;

        for (int i = 0; i < snd_buf.Length; i++)
        {
            Segment seg = snd_buf[i];
            if (seg.xmit == 0)
            {
                seg.xmit = 1;
                seg.rto = rx_rto;
                // With an rx_rto of 200 and nodelay 0, the first repetition is due after 225 ms,
                // the next 400 ms later, then 600.
                seg.resendts = current + seg.rto + rtomin;
            }
            else if (_itimediff(current, seg.resendts) >= 0)
            {
                seg.xmit++;
                seg.rto += nodelay == 0 ? rx_rto : rx_rto / 2;
                seg.resendts = current + seg.rto;
                lost = true;
            }
            else if (seg.fastack >= resent)
            {
                seg.xmit++;
                // Counting starts anew, so another early repetition needs as many fresh passes;
                // unlike a time-out, this leaves rto alone.
                seg.fastack = 0;
                seg.resendts = current + seg.rto;
                change++;
            }
            else
            {
                continue;
            }

            (seg.ts, seg.wnd, seg.una) = (current, wnd, rcv_nxt);
            // A full segment reaches mtu even at offset 0; write then does nothing.
            if (offset + IARQ_OVERHEAD + seg.data_length >= mtu)
            {
                write(buffer, offset);
                offset = 0;
            }
            offset += seg.encode(buffer, offset);
            Buffer.BlockCopy(seg.data, 0, buffer, offset, seg.data_length);
            offset += seg.data_length;
        }
        return offset;
    }

    private uint FastResendThreshold => fastresend > 0 ? (uint)fastresend : uint.MaxValue;

    /// <summary>Grows the congestion window after progress: by one segment at first, more slowly above the threshold.</summary>
    private void WidenCongestionWindow()
    {
        if (cwnd < ssthresh)
        {
            cwnd++;
            incr += mss;
        }
        else
        {
            incr = _imax_(incr, mss);
            // With an mss of 1372, cwnd 2 and incr 2744, one call gives 3515 and the next 4135,
            // which passes 3 * 1372 = 4116, so cwnd becomes 3.
            incr += mss * mss / incr + mss / 16;
            if ((cwnd + 1) * mss <= incr)
                cwnd++;
        }

        if (cwnd > rmt_wnd)
        {
            cwnd = rmt_wnd;
            incr = rmt_wnd * mss;
        }
    }

    private void NarrowCongestionWindow(bool lost, int change)
    {
        if (change > 0)
        {
            // With 20 segments in flight and fastresend 2, ssthresh becomes 10 and cwnd 12; a
            // time-out in the same flush then makes them 6 and 1.
            ssthresh = _imax_((snd_nxt - snd_una) / 2, IARQ_THRESH_MIN);
            cwnd = ssthresh + FastResendThreshold;
            incr = cwnd * mss;
        }
        if (lost)
        {
            ssthresh = _imax_(cwnd / 2, IARQ_THRESH_MIN);
            cwnd = 1;
            incr = mss;
        }
        // A fresh engine starts with cwnd 0, which admits nothing unless nocwnd is set; this opens
        // the window for the next flush.
        if (cwnd == 0)
        {
            cwnd = 1;
            incr = mss;
        }
    }
}
