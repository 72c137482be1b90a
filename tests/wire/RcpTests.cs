/*
 * Drives the RCP engine by hand: Send queues data, Update with a time in milliseconds puts packets
 * out through OutputAction, and Input feeds a packet to the other side. Most tests collect the
 * packets in sent and look at their bytes, or build packets with Packet. A packet holds segments
 * of number, length and data, followed by a ten-byte trailer with conversation, una and checksum.
 * One test instead joins two engines over a LossyLink.
 */
using System.Buffers.Binary;
using BrixGame.Net;

namespace Tests.Wire;

public sealed class RcpTests
{
    private readonly List<byte[]> sent = [];

    /// <summary>
    /// Segment numbers have 16 bits, so 70,000 segments pass 65,535 and start again at 0. The data
    /// carries the full count, which shows the order across that point.
    /// </summary>
    [Theory]
    [InlineData(3_000)]
    [InlineData(70_000)]
    public void Segments_cross_a_bad_network_in_order_also_beyond_their_highest_number(int count)
    {
        var link = new LossyLink(seed: 3) { Loss = 0.3, Duplicates = 0.05, MinDelay = 5, MaxDelay = 60 };
        RCP left = new(7), right = new(7);
        left.OutputAction = (_, packet) => link.Send(packet, bytes => right.SafeInput(bytes));
        right.OutputAction = (_, packet) => link.Send(packet, bytes => left.SafeInput(bytes));
        int arrived = 0;
        right.EventPacketReceived = engine =>
        {
            foreach (RCP.Segment segment in engine.Receive()!)
                Assert.Equal(arrived++, BinaryPrimitives.ReadInt32LittleEndian(segment.data));
        };

        var data = new byte[4];
        int queued = 0;
        // Virtual time ends the loop if the engines get stuck. At 20 segments per step of 10 ms,
        // queueing 70,000 takes 35,000 ms, far below the limit.
        for (uint time = 500; arrived < count; time += 10)
        {
            Assert.True(time < 3_000_000, $"only {arrived} segments have arrived");
            for (int i = 0; i < 20 && queued < count; i++)
            {
                // The array is used again for each segment, so the check holds only if Send keeps
                // its own copy.
                BinaryPrimitives.WriteInt32LittleEndian(data, queued++);
                Assert.True(left.Send(data));
            }
            link.Advance(10);
            left.Update(time);
            right.Update(time);
        }
    }

    [Fact]
    public void A_single_loss_is_made_good_by_the_next_packet()
    {
        RCP engine = Sender();
        var receiver = new RCP(7);
        for (byte i = 0; i < 3; i++)
        {
            engine.Send(new byte[] { i });
            engine.Update(100u + i);
        }

        // The packet at index 1 is lost, but the one at index 2 carries segments 2, 1 and 0.
        // Segment 0 thus arrives twice and must come out once.
        receiver.Input(sent[0]);
        receiver.Input(sent[2]);

        Assert.Equal([0, 1, 2], receiver.Receive()!.Select(segment => segment.data[0]));
    }

    [Fact]
    public void Nothing_can_be_parked_with_an_engine_that_only_sends()
    {
        RCP engine = Sender();
        var receiver = new RCP(7) { OnlySends = true };
        engine.Send(new byte[] { 1 });
        engine.Update(100);

        receiver.Input(sent[0]);

        Assert.Empty(receiver.Receive() ?? []);
    }

    [Fact]
    public void Every_packet_repeats_the_three_before_it_newest_first()
    {
        RCP engine = Sender();
        for (byte i = 0; i < 5; i++)
            engine.Send(new byte[] { i });
        engine.Update(100);

        Assert.Equal([[0], [1, 0], [2, 1, 0], [3, 2, 1, 0], [4, 3, 2, 1]], sent.Select(Numbers));
    }

    [Fact]
    public void Long_data_is_cut_into_segments()
    {
        RCP engine = Sender();
        Assert.False(engine.Send(new byte[460]));
        Assert.True(engine.SendBig(new byte[1000]));
        engine.Update(100);

        // 1000 bytes make 459 + 459 + 82. Offset 2 holds the length of the first segment in a
        // packet, which is the newest.
        Assert.Equal([459, 459, 82], sent.Select(packet => (int)BinaryPrimitives.ReadUInt16LittleEndian(packet.AsSpan(2))));
        Assert.All(sent, packet => Assert.InRange(packet.Length, 14, 1400));
    }

    [Fact]
    public void An_idle_engine_acknowledges_every_three_hundred_milliseconds()
    {
        RCP engine = Sender();
        for (uint time = 10; time <= 3100; time += 10)
            engine.Update(time);

        Assert.Equal(10, sent.Count);
        // An empty segment of four bytes, conversation 7, una 0 and a checksum that stays 0 over
        // zero bytes.
        Assert.Equal([0, 0, 0, 0, 7, 0, 0, 0, 0, 0, 0, 0, 0, 0], sent[0]);
    }

    [Fact]
    public void What_is_damaged_foreign_old_or_too_far_ahead_is_left_out()
    {
        RCP engine = new(7);
        byte[] packet = Packet(7, una: 0, 0);
        byte[] damaged = [.. packet];
        damaged[4] ^= 1;
        engine.Input(damaged);
        engine.Input(Packet(8, una: 0, 0));
        engine.Input(new byte[9]);
        Assert.Null(engine.Receive());

        engine.Input(Packet(7, una: 0, 5001));
        Assert.Equal(0, engine.ReceivingQueueSize);
        // Segment 1 comes before 0 and has to wait for it; the second copy of 0 adds nothing.
        engine.Input(Packet(7, una: 0, 1));
        engine.Input(packet);
        engine.Input(packet);
        Assert.Equal([0, 1], engine.Receive()!.Select(segment => (int)segment.sn));
        // Segment 2 is expected now, and 65535 lies three before it when numbers wrap, so it
        // counts as old and not as far ahead.
        engine.Input(Packet(7, una: 0, 65535));
        Assert.Equal(0, engine.ReceivingQueueSize);
    }

    [Fact]
    public void Acknowledged_segments_are_forgotten_and_overdue_ones_sent_again()
    {
        RCP engine = Sender();
        for (byte i = 0; i < 7; i++)
            engine.Send(new byte[] { i });
        engine.Update(100);
        // An una of 5 acknowledges everything below 5, so only 5 and 6 remain.
        engine.Input(Packet(7, una: 5));

        sent.Clear();
        engine.Update(500);

        Assert.Equal(2, engine.SentQueueSize);
        // Packets of 14 bytes are bare acknowledgements, which Numbers would read as segment 0.
        Assert.Equal([5, 6], Numbers(sent.Last(packet => packet.Length > 14)));
    }

    private RCP Sender() => new(7) { OutputAction = (_, packet) => sent.Add([.. packet]) };

    /// <summary>A packet of one-byte segments.</summary>
    private static byte[] Packet(uint conv, ushort una, params ushort[] numbers)
    {
        byte[] segments = [.. numbers.SelectMany(sn => (byte[])[(byte)sn, (byte)(sn >> 8), 1, 0, (byte)sn])];
        if (segments.Length == 0)
            segments = new byte[4];
        // Each byte is mixed in after multiplying by 31. Segment 0 has the bytes 0, 0, 1, 0, 0,
        // which give 0, 0, 1, 31 and at last 961.
        uint checksum = segments.Aggregate(0u, (sum, b) => unchecked(sum * 31) ^ b);
        return [.. segments, .. BitConverter.GetBytes(conv), .. BitConverter.GetBytes(una), .. BitConverter.GetBytes(checksum)];
    }

    private static int[] Numbers(byte[] packet)
    {
        List<int> numbers = [];
        for (int at = 0; at < packet.Length - 10; at += 4 + BinaryPrimitives.ReadUInt16LittleEndian(packet.AsSpan(at + 2)))
            numbers.Add(BinaryPrimitives.ReadUInt16LittleEndian(packet.AsSpan(at)));
        return [.. numbers];
    }
}
