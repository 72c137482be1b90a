/*
 * Tests ARQ, which turns lossy, reordering datagrams into whole messages in order. The first test
 * joins two engines through a LossyLink; the others drive one engine alone, with segments built by
 * ArqSegmentBytes and its output collected in sent. Time is whatever number is passed to Update,
 * so nothing waits for a real clock. Armed makes an engine ready to flush, and Flush empties sent,
 * runs one due update and parses the result. xUnit creates the class anew for each test case, so
 * sent starts empty.
 */
using BrixGame.Net;

namespace Tests.Wire;

public sealed class ArqTests
{
    private const uint Conv = 0x11223344;
    private const byte Push = 81, Ack = 82, Ask = 83, Tell = 84;

    private readonly List<byte[]> sent = [];

    [Theory]
    [InlineData(0u, 0u)]
    [InlineData(uint.MaxValue - 2_000, uint.MaxValue - 30_000)]
    public void Messages_cross_a_bad_network_whole_and_in_order_also_when_the_counters_wrap(uint firstSn, uint startTime)
    {
        const int messages = 2000;
        var link = new LossyLink(seed: 7) { Loss = 0.2, Duplicates = 0.05, MinDelay = 10, MaxDelay = 200 };
        ARQ left = null!, right = null!;
        left = new ARQ(Conv, (data, size) => link.Send(data.AsSpan(0, size), bytes => right.Input(bytes)));
        right = new ARQ(Conv, (data, size) => link.Send(data.AsSpan(0, size), bytes => left.Input(bytes)));
        foreach (ARQ engine in (ARQ[])[left, right])
        {
            engine.NoDelay(1, 10, 2, 1);
            engine.WndSize(128, 128);
            // Both ends must agree on the first number, or the receiver would wait for segments
            // that are never sent. From 2,000 below the maximum the counters surely pass zero:
            // 2,000 messages take at least a segment each, and the first takes 48.
            engine.snd_una = engine.snd_nxt = engine.rcv_nxt = firstSn;
        }

        byte[][] outward = Messages(messages, seed: 1), homeward = Messages(messages, seed: 2);
        int arrivedRight = 0, arrivedLeft = 0;
        foreach (byte[] message in outward)
            Assert.Equal(0, left.Send(message));
        foreach (byte[] message in homeward)
            Assert.Equal(0, right.Send(message));

        uint time = startTime;
        for (int step = 0; arrivedRight < messages || arrivedLeft < messages; step++, time += 10)
        {
            // Turns a stalled transfer into a failure instead of an endless loop.
            Assert.True(step < 200_000, $"only {arrivedRight} and {arrivedLeft} messages have arrived");
            link.Advance(10);
            left.Update(time);
            right.Update(time);
            ReadAll(right, outward, ref arrivedRight);
            ReadAll(left, homeward, ref arrivedLeft);
        }
    }

    [Fact]
    public void Damaged_datagrams_neither_raise_an_error_nor_change_anything()
    {
        ARQ engine = Armed();
        engine.WndSize(128, 128);
        engine.Send(new byte[3000]);
        Flush(engine);
        byte[][] seeds =
        [
            new ArqSegmentBytes(Conv, Push, 0, Data: new byte[100]).ToBytes(),
            [.. new ArqSegmentBytes(Conv, Ack, 0).ToBytes(), .. new ArqSegmentBytes(Conv, Push, 1, Frg: 3, Data: new byte[9]).ToBytes()],
            new ArqSegmentBytes(Conv, Tell, 0, Wnd: 0).ToBytes(),
        ];

        var random = new Random(5);
        for (int i = 0; i < 1_000_000; i++)
        {
            byte[] datagram = (byte[])seeds[random.Next(seeds.Length)].Clone();
            for (int changes = random.Next(1, 4); changes > 0; changes--)
                datagram[random.Next(datagram.Length)] = (byte)random.Next(256);
            int size = random.Next(8) == 0 ? random.Next(datagram.Length + 1) : datagram.Length;
            // A change can write the value that was there already, so some datagrams still pass
            // the check; these may alter the engine and are not compared.
            if (ARQ.check(datagram, 0, size))
            {
                engine.Input(datagram, 0, size);
                continue;
            }

            var before = (engine.snd_una, engine.rcv_nxt, engine.rmt_wnd, engine.acklist.Length, engine.WaitRcv(), engine.WaitSnd(), engine.probe);
            Assert.Equal(0, engine.Input(datagram, 0, size));
            Assert.Equal(before, (engine.snd_una, engine.rcv_nxt, engine.rmt_wnd, engine.acklist.Length, engine.WaitRcv(), engine.WaitSnd(), engine.probe));
        }
    }

    [Fact]
    public void Well_formed_nonsense_raises_no_error()
    {
        ARQ engine = Armed();
        var random = new Random(6);
        var buffer = new byte[200_000];
        for (int i = 0; i < 200_000; i++)
        {
            // Commands run from 80 to 85, and negative picks wrap to numbers just below the
            // maximum: -3 becomes 4294967293. The answer of Input is ignored; only an exception
            // fails the test.
            var segment = new ArqSegmentBytes(Conv, (byte)random.Next(80, 86), (uint)random.Next(-3, 60), (byte)random.Next(4),
                (ushort)random.Next(0, 300), (uint)random.Next(), (uint)random.Next(-3, 60), new byte[random.Next(0, 1900)]);
            engine.Input(segment.ToBytes());
            if (i % 10 != 0)
                continue;

            engine.Send(buffer, 0, random.Next(1, 5000));
            engine.Update((uint)i);
            while (engine.Recv(buffer) >= 0)
            {
            }
        }
    }

    [Fact]
    public void With_congestion_control_the_first_flush_sends_nothing_and_the_second_one_segment()
    {
        ARQ engine = Armed();
        for (int i = 0; i < 5; i++)
            engine.Send([1]);

        Assert.Empty(Flush(engine));
        // The first flush only opens the congestion window to 1, hence a single segment of the
        // five next time.
        Assert.Equal(1u, engine.cwnd);
        Assert.Single(Flush(engine));
    }

    [Fact]
    public void Without_congestion_control_the_first_flush_fills_the_window()
    {
        ARQ engine = Armed();
        engine.NoDelay(0, -1, -1, 1);
        for (int i = 0; i < 40; i++)
            engine.Send([1]);

        Assert.Equal(32, Flush(engine).Count);
    }

    [Theory]
    [InlineData(1372, new[] { 1372 })]
    [InlineData(1373, new[] { 1372, 1 })]
    [InlineData(2744, new[] { 1372, 1372 })]
    public void A_message_is_cut_into_full_fragments_counted_down_to_zero(int size, int[] fragments)
    {
        ARQ engine = Armed();
        engine.NoDelay(0, -1, -1, 1);
        // A fragment holds 1400 - 28 = 1372 bytes. 2744 is exactly two, with no empty third. Frg
        // tells how many are still to follow, so two fragments carry 1 and 0.
        engine.Send(new byte[size]);

        List<ArqSegmentBytes> segments = Flush(engine);

        Assert.Equal(fragments, segments.Select(segment => segment.Data.Length));
        Assert.Equal(Enumerable.Range(0, fragments.Length).Reverse(), segments.Select(segment => (int)segment.Frg));
    }

    [Fact]
    public void Ranges_are_joined_to_one_message()
    {
        ARQ engine = Armed();
        engine.NoDelay(0, -1, -1, 1);
        byte[] whole = Messages(1, seed: 3)[0][..4000];
        ArqArray<ArraySegment<byte>> ranges = [];
        ranges.Add(new ArraySegment<byte>(whole, 0, 0));
        ranges.Add(new ArraySegment<byte>(whole, 0, 1400));
        ranges.Add(new ArraySegment<byte>(whole, 1400, 0));
        ranges.Add(new ArraySegment<byte>(whole, 1400, 2600));

        Assert.Equal(0, engine.Send(ranges));

        Assert.Equal(whole, Flush(engine).SelectMany(segment => segment.Data));
        Assert.Equal(-1, engine.Send(new ArqArray<ArraySegment<byte>>()));
    }

    [Fact]
    public void Impossible_messages_are_refused_and_hold_up_nothing()
    {
        ARQ engine = Armed();
        engine.NoDelay(0, -1, -1, 1);

        Assert.Equal(-1, engine.Send(Array.Empty<byte>()));
        Assert.Equal(-2, engine.Send(new byte[1372 * 32 + 1]));
        // With the wider window the limit is 256 fragments, as Frg is one byte and counts from 255
        // down to 0.
        engine.WndSize(1000, 1000);
        Assert.Equal(-2, engine.Send(new byte[1372 * 256 + 1]));
        Assert.Equal(0, engine.WaitSnd());
        Assert.Equal(0, engine.Send(new byte[1372 * 256]));
    }

    [Fact]
    public void Nothing_leaves_before_the_first_update()
    {
        // Made without Armed, which would mark the engine as updated already. Check answers with
        // the time it was given: an update is due now.
        var engine = new ARQ(Conv, (data, size) => sent.Add(data[..size]));
        engine.NoDelay(0, -1, -1, 1);
        Assert.Equal(0, engine.Send([1, 2, 3]));
        Assert.Equal(77u, engine.Check(77));
        Assert.Empty(sent);

        engine.Update(77);

        Assert.Single(sent);
    }

    [Fact]
    public void A_datagram_counts_only_whole()
    {
        ARQ engine = Armed();
        byte[] good = new ArqSegmentBytes(Conv, Push, 0, Data: [1]).ToBytes();
        byte[] bad = new ArqSegmentBytes(Conv, Push, 1, Data: [2]).ToBytes();
        bad[^1] ^= 1;

        // A broken checksum voids the whole datagram, the good segment before it included, and
        // still answers 0.
        Assert.Equal(0, engine.Input([.. good, .. bad]));
        Assert.Equal(0, engine.WaitRcv());

        byte[] foreign = new ArqSegmentBytes(Conv + 1, Push, 1, Data: [2]).ToBytes();
        // The foreign segment has a valid checksum, so it is found out only in its turn, after the
        // good one was taken; WaitRcv is therefore 1.
        Assert.Equal(-1, engine.Input([.. good, .. foreign]));
        Assert.Equal(1, engine.WaitRcv());
        Assert.Equal(-3, engine.Input(new ArqSegmentBytes(Conv, 85, 1).ToBytes()));
    }

    [Fact]
    public void Segments_are_delivered_once_and_in_order_and_acknowledged_as_often_as_they_came()
    {
        ARQ engine = Armed();
        foreach (uint sn in (uint[])[2, 0, 1, 1])
            engine.Input(new ArqSegmentBytes(Conv, Push, sn, Ts: 100 + sn, Data: [(byte)sn]).ToBytes());

        // 2 is held back until 0 and 1 are there, and the second 1 is dropped but still
        // acknowledged. Acknowledgements leave in order of arrival, each with the Ts of its
        // segment.
        Assert.Equal([0, 1, 2], Read(engine, 3));
        Assert.Equal(-1, engine.PeekSize());
        Assert.Equal([(2u, 102u), (0u, 100u), (1u, 101u), (1u, 101u)], Flush(engine).Select(ack => (ack.Sn, ack.Ts)));
    }

    [Fact]
    public void A_buffer_that_is_too_small_leaves_the_message_for_the_next_call()
    {
        ARQ engine = Armed();
        engine.Input(new ArqSegmentBytes(Conv, Push, 0, Frg: 1, Data: [1, 2]).ToBytes());
        // Frg 1 says that another fragment follows, so -2 means incomplete. Once that one is
        // there, -3 means the buffer is too small for the 3 bytes.
        Assert.Equal(-2, engine.Recv(new byte[9]));
        engine.Input(new ArqSegmentBytes(Conv, Push, 1, Data: [3]).ToBytes());

        Assert.Equal(-3, engine.Recv(new byte[2]));

        ArqArray<ArraySegment<byte>> ranges = [];
        Assert.Equal(3, engine.Recv(ranges));
        Assert.Equal([1, 2, 3], ranges.SelectMany(range => range));
    }

    [Fact]
    public void A_window_that_opens_again_is_told_and_a_question_for_it_answered()
    {
        ARQ engine = Armed();
        engine.WndSize(2, 2);
        engine.Input(new ArqSegmentBytes(Conv, Push, 0, Data: [1]).ToBytes());
        engine.Input(new ArqSegmentBytes(Conv, Push, 1, Data: [2]).ToBytes());
        Assert.All(Flush(engine), segment => Assert.Equal((Ack, 0), (segment.Cmd, segment.Wnd)));

        // Frees one of the two places. The window told last was 0, so the engine has to report the
        // new one unasked, or the sender would hold back.
        engine.Recv(new byte[1]);
        ArqSegmentBytes told = Assert.Single(Flush(engine));
        Assert.Equal((Tell, 1), (told.Cmd, told.Wnd));

        engine.Input(new ArqSegmentBytes(Conv, Ask, 0).ToBytes());
        Assert.Equal(Tell, Assert.Single(Flush(engine)).Cmd);
    }

    [Theory]
    [InlineData(50, new[] { 1400 })]
    [InlineData(51, new[] { 1400, 28 })]
    public void Fifty_acknowledgements_fill_a_datagram(int count, int[] datagrams)
    {
        ARQ engine = Armed();
        engine.WndSize(128, 128);
        for (uint sn = 0; sn < count; sn++)
            engine.Input(new ArqSegmentBytes(Conv, Push, sn, Data: [1]).ToBytes());

        // An acknowledgement is a bare header: 50 * 28 = 1400 fills a datagram, and the 51st goes
        // alone into a second.
        Flush(engine);

        Assert.Equal(datagrams, sent.Select(datagram => datagram.Length));
    }

    [Theory]
    [InlineData(10_000)]
    [InlineData(-10_001)]
    public void A_clock_that_jumped_flushes_at_once_and_goes_on_from_there(int jump)
    {
        ARQ engine = Armed();
        // The cast wraps -10,001, so the sum lies that far before ts_flush. The next flush is then
        // set from the new time, not from the old schedule.
        uint time = engine.ts_flush + (uint)jump;
        engine.Input(new ArqSegmentBytes(Conv, Push, 0, Data: [1]).ToBytes());

        engine.Update(time);

        Assert.Single(sent);
        Assert.Equal(time + engine.interval, engine.ts_flush);
    }

    [Fact]
    public void The_time_out_follows_the_measured_round_trips_within_its_bounds()
    {
        ARQ engine = Armed();
        engine.NoDelay(0, -1, -1, 1);
        engine.Update(1000);

        // The first trip gives a mean of 80, a deviation of 40 and a time-out of 80 + 4 * 40 =
        // 240. The second gives a deviation of (3 * 40 + 80) / 4 = 50, a mean of (7 * 80 + 160) /
        // 8 = 90 and a time-out of 90 + 4 * 50 = 290.
        Acknowledge(trip: 80);
        Assert.Equal((80u, 40u, 240u), (engine.rx_srtt, engine.rx_rttval, engine.rx_rto));
        Acknowledge(trip: 160);
        Assert.Equal((90u, 50u, 290u), (engine.rx_srtt, engine.rx_rttval, engine.rx_rto));
        for (int i = 0; i < 100; i++)
            Acknowledge(trip: 0);
        Assert.Equal(100u, engine.rx_rto);
        for (int i = 0; i < 100; i++)
            Acknowledge(trip: 1_000_000);
        Assert.Equal(60_000u, engine.rx_rto);

        // Relies on the Update above having set current. A trip of 1,000,000 wraps below zero, and
        // unsigned subtraction gets it back.
        void Acknowledge(int trip) => engine.Input(new ArqSegmentBytes(Conv, Ack, 0, Ts: engine.current - (uint)trip).ToBytes());
    }

    [Fact]
    public void A_closed_window_is_probed_at_growing_intervals()
    {
        ARQ engine = Armed();
        engine.Interval(10);
        engine.Input(new ArqSegmentBytes(Conv, Tell, 0, Wnd: 0).ToBytes());
        uint start = engine.ts_flush;
        List<uint> probes = [];
        for (uint time = start; time < start + 1_000_000; time += 10)
        {
            sent.Clear();
            engine.Update(time);
            if (sent.Count > 0)
                probes.Add(time - start);
        }

        // Each wait is half as long again as the one before, until 120,000 caps it. The prepended
        // 0 makes the first wait count from start.
        uint[] waits = [.. probes.Zip(probes.Prepend(0u), (later, earlier) => later - earlier)];
        Assert.Equal([7000u, 10500u, 15750u], waits[..3]);
        Assert.Equal(120_000u, waits.Max());
    }

    [Fact]
    public void The_check_of_a_datagram_leaves_it_as_it_is()
    {
        // The 9s lie outside the datagram, so the check has to respect offset and size: length - 2
        // gives the exact 31 bytes, length - 3 loses the last one.
        byte[] datagram = [9, .. new ArqSegmentBytes(Conv, Push, 0, Data: [1, 2, 3]).ToBytes(), 9];
        byte[] before = [.. datagram];

        Assert.True(ARQ.check(datagram, 5, 0));
        Assert.True(ARQ.check(datagram, 1, datagram.Length - 2));
        Assert.False(ARQ.check(datagram, 1, datagram.Length - 3));
        Assert.Equal(before, datagram);
        // Step by step: 97, then 97 * 31 ^ 98 = 3037, then 3037 * 31 ^ 99 = 94112.
        Assert.Equal(94112u, ARQ.segment_checksum("abc"u8.ToArray(), 0, 3));
    }

    [Theory]
    [InlineData(100, 0, 100)]
    [InlineData(49, -1, 1100)]
    public void No_datagram_is_larger_than_the_line_allows(int size, int answer, int largest)
    {
        var engine = Armed();
        engine.NoDelay(1, 10, 2, 1);
        Assert.Equal(answer, engine.SetMtu(size));

        engine.Send(new byte[1000]);
        Flush(engine);

        // A limit of 100 leaves 72 bytes of data beside each header. 49 is refused and the limit
        // of 1400 stays, so the 1,000 bytes leave in one datagram of 1,028.
        Assert.InRange(sent.Max(datagram => datagram.Length), largest - 99, largest);
    }

    private ARQ Armed()
    {
        // The range copies the bytes, so an engine that reuses its buffer cannot change what was
        // collected.
        var engine = new ARQ(Conv, (data, size) => sent.Add(data[..size]));
        engine.updated = 1;
        return engine;
    }

    /// <summary>Lets the next flush happen and returns the segments that left with it.</summary>
    private List<ArqSegmentBytes> Flush(ARQ engine)
    {
        sent.Clear();
        // Exactly the time at which the next flush is due, so one call gives one flush.
        engine.Update(engine.ts_flush);
        Assert.All(sent, datagram => Assert.InRange(datagram.Length, 1, 1400));
        return [.. sent.SelectMany(datagram => ArqSegmentBytes.Parse(datagram))];
    }

    private static int[] Read(ARQ engine, int count)
    {
        var buffer = new byte[1];
        return [.. Enumerable.Range(0, count).Select(_ => engine.Recv(buffer) == 1 ? buffer[0] : -1)];
    }

    private static void ReadAll(ARQ engine, byte[][] expected, ref int arrived)
    {
        while (engine.PeekSize() > 0)
        {
            var message = new byte[engine.PeekSize()];
            engine.Recv(message);
            // The index carries the order: a lost, repeated or swapped message meets the wrong
            // expectation.
            Assert.True(expected[arrived].AsSpan().SequenceEqual(message), $"message {arrived} is not what was sent");
            arrived++;
        }
    }

    private static byte[][] Messages(int count, int seed)
    {
        var random = new Random(seed);
        return [.. Enumerable.Range(0, count).Select(i =>
        {
            // The first message has the full 65536 bytes. The others pick an exponent k from 0 to
            // 16 and then 1 to 2^k bytes, so small sizes are common and large ones still occur.
            var message = new byte[i == 0 ? 65536 : random.Next(1 << random.Next(17)) + 1];
            random.NextBytes(message);
            return message;
        })];
    }
}
