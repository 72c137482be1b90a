/*
 * Times writing and reading one message with the project's own classes and with Google.Protobuf.
 * Setup builds the message with the project's classes, writes it to body and lets the public
 * parser read those bytes, so both sides hold the same content. The writers fill the shared
 * buffer; the readers start from body.
 */
using BenchmarkDotNet.Attributes;
using Google.Protobuf;
using msg;

namespace Bench.Proto;

/// <summary>Our message classes beside those of the public protobuf compiler: a harvest reply and a whole farm.</summary>
[MemoryDiagnoser]
public class MessageBenchmarks
{
    private readonly byte[] buffer = new byte[1 << 16];
    private byte[] body = [];
    private IMessageBase ours = new CSPing();
    private IMessage theirs = new Msg.CSPing();
    private MessageParser parser = Msg.CSPing.Parser;

    [Params("harvest", "farm")]
    public string Message { get; set; } = "";

    [GlobalSetup]
    public void Setup()
    {
        ours = Message == "farm" ? Farm() : Harvest();
        parser = Message == "farm" ? Msg.SCInitData.Parser : Msg.SCSoilPlantMatureResult.Parser;
        // The size must be exact: the public parser reads the whole array and rejects spare zero
        // bytes as invalid tags.
        body = new byte[ours.BytesSize()];
        ours.WriteTo(body);
        theirs = parser.ParseFrom(body);
    }

    [Benchmark]
    public int Write() => ours.WriteTo(buffer);

    [Benchmark]
    public int WritePublic()
    {
        // WriteTo expects a span of exactly the message's size, so computing that size is part of
        // the measured work.
        var size = theirs.CalculateSize();
        theirs.WriteTo(buffer.AsSpan(0, size));
        return size;
    }

    [Benchmark]
    public object? Read() => MsgParser.Parse((int)ours.MessageID, body);

    [Benchmark]
    public object ReadPublic() => parser.ParseFrom(body);

    private static SCSoilPlantMatureResult Harvest() => new()
    {
        Info = Plot(17),
        Result = true,
        Type = 2,
        Num = 2,
        Exp = 3,
    };

    private static SCInitData Farm() => new()
    {
        HumanInfo = new() { Id = 100_001, Name = "Ada Ährenfeld", Level = 23, Exp = 1200, Coin = 45_000, Diamond = 120, Nation = 7, HeadSn = 3 },
        BuildingsList = [.. Enumerable.Range(0, 600).Select(Plot)],
        UnlocksList = [.. Enumerable.Range(0, 40)],
    };

    /// <summary>
    /// Plots fill rows of 40: index 599 stands at X 39, Y 14. The ids lie above the 32-bit range.
    /// </summary>
    private static DBuildingInfo Plot(int index) => new()
    {
        Id = 5_000_000_000 + index,
        Sn = 1001,
        Pos = new() { X = index % 40, Y = index / 40 },
        IsDir = false,
        Farm = new() { FarmerId = 2001 + index % 20, Time = index * 977L },
    };
}
