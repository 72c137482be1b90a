/*
 * Tests that the msg classes read and write Protobuf bodies as the public library does. Two
 * theories send random messages from Judge through ForRandomMessages, one with whole bodies and
 * one with damaged ones; the other tests pin down bytes, ids, merging, required fields and
 * allocations with fixed examples. Most go through the helpers Write, which checks both ways of
 * writing against each other, and Read, with bodies noted as hexadecimal text.
 */
using CsCheck;
using Google.Protobuf;
using msg;

namespace Tests.Proto;

public sealed class MessageTests
{
    /// <summary>
    /// Names are handed over instead of descriptors because xUnit can list strings as separate
    /// cases; ForRandomMessages looks the file up again by its name.
    /// </summary>
    public static TheoryData<string> Families => [.. Judge.Families.Select(file => file.Name)];

    [Theory, MemberData(nameof(Families))]
    public void Other_protobuf_programs_write_and_read_the_same_bodies(string family) =>
        ForRandomMessages(family, (theirs, _) =>
        {
            var body = theirs.ToByteArray();
            var ours = Judge.Copy(theirs);
            // Equal bytes show that ours writes what others can read. The second half reads the
            // library's own bytes, so a mistake made alike in our writing and reading cannot hide.
            Assert.Equal(Convert.ToHexString(body), Convert.ToHexString(Write(ours)));

            var read = Judge.Ours(theirs.Descriptor);
            read.MergeFrom(body);
            Judge.AssertSame(theirs, read);
        });

    [Fact]
    public void A_record_that_is_written_by_hand_behind_its_header_reads_as_a_field()
    {
        var place = new DVector2 { X = 3, Y = 400 };
        var stream = new MemoryStream();
        using (var output = new CodedOutputStream(stream))
        {
            // WriteTo emits only the fields of the record, so the field number and the exact
            // length have to go ahead of it.
            output.WriteMessageHeader(1, place.SerializedSize);
            place.WriteTo(output);
        }

        // Compared after the using block, since bytes may wait in the output's buffer until it is
        // disposed.
        Assert.Equal(Write(new CSMapClear { Pos = place }), stream.ToArray());
    }

    /// <summary>
    /// Ours may refuse a damaged body with either of the two exceptions, and the test then ends. If
    /// ours accepts it, the public parser must accept it too and find the same values; any other
    /// exception fails the test.
    /// </summary>
    [Theory, MemberData(nameof(Families))]
    public void A_damaged_body_is_refused_or_read_as_others_read_it(string family) =>
        ForRandomMessages(family, (theirs, random) =>
        {
            var body = Damage(theirs.ToByteArray(), random);
            var read = Judge.Ours(theirs.Descriptor);
            try
            {
                read.MergeFrom(body);
            }
            catch (Exception error) when (error is InvalidProtocolBufferException or NotSupportedException)
            {
                return;
            }

            Judge.AssertSame(theirs.Descriptor.Parser.ParseFrom(body), read);
        });

    [Fact]
    public void Every_message_is_found_by_its_id()
    {
        var ids = new HashSet<int>();
        foreach (var type in Judge.Messages)
        {
            var id = Judge.IdOf(type);
            // Records have the id 0 on both sides. They are neither in MsgDef nor known to the
            // parser, so the rest of the loop is for messages with an id.
            Assert.Equal((type.Name, (uint)id), (type.Name, Judge.Ours(type).MessageID));
            if (id == 0)
                continue;

            // Add returns false for an id that another message already has.
            Assert.True(ids.Add(id));
            Assert.Equal((type.Name, id), (type.Name, (int)typeof(MsgDef).GetField(type.Name)!.GetRawConstantValue()!));
            // The id serves as seed, so each message gets the same body in every run.
            var body = Judge.Random(type, new Random(id)).ToByteArray();
            Assert.Equal(type.Name, MsgParser.Parse(id, body)!.GetType().Name);
            Assert.Equal(type.Name, MsgParser.Parse(id, new MemoryStream(body))!.GetType().Name);
        }

        // Keeps the loop from passing because it found too few messages. The number has to follow
        // when the schema gains or loses a message with an id.
        Assert.Equal(312, ids.Count);
        // The body is well formed, field 1 with the value 1, so it is the id alone that gives
        // null.
        Assert.Null(MsgParser.Parse(0, [8, 1]));
    }

    /// <summary>
    /// Each tag is the field number times 8 plus the wire type, as a varint: a text in field 16
    /// gives 130, written 82 01. 300 is written AC 02, as 44 + 2 * 128. The cases show that a
    /// present default is written (0A 00) while an absent field leaves nothing, that each list
    /// element has its own tag, and that -1 takes ten bytes.
    /// </summary>
    [Fact]
    public void Bodies_are_written_byte_for_byte()
    {
        (IMessageBase Message, string Body)[] cases =
        [
            (new CSPing(), ""),
            (new DHumanInfo { GoogleplayId = "a", GoogleplayName = "" }, "82 01 01 61 8A 01 00"),
            (new CSBuyItem { Id = 5, Num = 2 }, "08 05 10 02"),
            (new SCFunctionOpenSn { SnListList = [3, 300] }, "08 03 08 AC 02"),
            (new SCFunctionOpenSn { SnListList = [] }, ""),
            (new CSGmCmd { Command = "" }, "0A 00"),
            (new CSGmAddItem { Id = 1, Num = -1 }, "08 01 10 FF FF FF FF FF FF FF FF FF 01"),
            (new DManufacture { AlreadySnList = [3, 5], IngSnList = [7], Num = 2 }, "08 03 08 05 10 07 18 02"),
            (new SCBuildingCreate { Info = new() }, "12 00"),
            (new SCManufactureItemChangeResult { Id = 1, DelList = [3, 5] }, "08 01 18 03 18 05"),
            (new CSFeedEat { BuildId = 1, AnimalId = 2 }, "08 01 10 02"),
            (new CSVisitHuman { OtherId = 5 }, "08 05"),
            (new CSVisitHuman { OtherId = 5, Vtype = EVisitType.VisitFriend }, "08 05 10 02"),
            (new SCShopGoodsInfo { EmojiSnsList = [1, 2, 3] }, "20 01 20 02 20 03"),
            (new SCShopGoodsInfo { Slogan = "" }, "1A 00"),
            (new CSShopAdsClose { Type = 0 }, "08 00"),
            (new SCFristCharge { PaymentSnList = [3, 5] }, "08 03 08 05"),
            (new SCGiftIconShow { BtnIcon = "", RemainTime = 0 }, "0A 00 10 00"),
            (new SCOpenMonthCardResult { MonthCardsList = [new()] }, "0A 00"),
            (new CSAchievementGetReward { Sn = 0 }, "08 00"),
            (new CSLeagueModDesc { Desc = "" }, "0A 00"),
            (new CSLeagueCreate { Rtype = ELeagueRecruit.PUBLIC }, "28 00"),
            (new CSLeagueModRecruit { Rtype = ELeagueRecruit.PUBLIC }, "08 00"),
            (new CSLeagueDealApply { Agree = false }, "10 00"),
            (new CSLeagueSkillRecommend { SkillSn = 5, Oper = false }, "08 05 10 00"),
            (new CSBuildStealMatch { HumanID = -1, BuildType = 1 }, "08 FF FF FF FF FF FF FF FF FF 01 10 01"),
            (new CSBuildStealListQuery { ListType = 2, BuildType = 1 }, "08 02 10 01"),
            (new CSFriendSearch { Search = "" }, "0A 00"),
            (new CSFacebookFriendInfo { FbId = "a", FriendFbIdsList = ["b", "c"] }, "0A 01 61 12 01 62 12 01 63"),
            (new CSChatMsg { Channel = EChatChannel.CC_LEAGUE, Content = "a" }, "08 02 12 01 61"),
            (new CSMailRemove { MailIdList = [1, 2] }, "08 01 08 02"),
        ];
        foreach (var (message, body) in cases)
            Assert.Equal((message.GetType().Name, body), (message.GetType().Name, Hex(Write(message))));
    }

    /// <summary>
    /// Numbers may arrive packed, one by one or mixed, and are written one by one: 0A 03 03 AC 02
    /// is a run of three bytes with 3 and 300, which becomes 08 03 08 AC 02. Elements keep the
    /// order of their arrival even with other fields between them, while the fields themselves are
    /// written by ascending number.
    /// </summary>
    [Fact]
    public void Lists_keep_all_elements_however_they_arrive()
    {
        (IMessageBase Message, string Arriving, string Kept)[] cases =
        [
            (new SCFunctionOpenSn(), "0A 03 03 AC 02", "08 03 08 AC 02"),
            (new DManufacture(), "0A 02 03 05 18 02", "08 03 08 05 18 02"),
            (new DDepot(), "18 05 18 07 08 01 1A 01 09", "08 01 18 05 18 07 18 09"),
            (new SCManufactureItemChangeResult(), "08 01 18 03 10 02 18 05", "08 01 10 02 18 03 18 05"),
            (new SCVisitHuman(), "20 01 20 02 22 01 03", "20 01 20 02 20 03"),
            (new SCShopGoodsInfo(), "22 03 01 02 03", "20 01 20 02 20 03"),
            (new SCFristCharge(), "0A 02 03 05", "08 03 08 05"),
            (new CSFacebookFriendInfo(), "12 01 62 0A 01 61 12 01 63", "0A 01 61 12 01 62 12 01 63"),
            (new CSMailRemove(), "08 01 08 02 0A 01 03", "08 01 08 02 08 03"),
            (new CSMailRemove(), "0A 02 01 02 08 03", "08 01 08 02 08 03"),
        ];
        foreach (var (message, arriving, kept) in cases)
        {
            message.MergeFrom(Bytes(arriving));
            Assert.Equal((message.GetType().Name, kept), (message.GetType().Name, Hex(Write(message))));
        }
    }

    [Fact]
    public void An_empty_run_leaves_an_empty_list_and_no_run_leaves_none()
    {
        // 0A 00 is a packed run of length 0: the field did arrive, so there is a list, though
        // without elements. 18 02 only sets another field.
        Assert.Empty(Read<DManufacture>("0A 00 18 02").AlreadySnList!);
        Assert.Null(Read<DManufacture>("18 02").AlreadySnList);
        Assert.Null(Read<SCInitData>("").BuildingsList);
    }

    [Fact]
    public void A_record_that_arrives_twice_is_one_with_the_later_values()
    {
        // The first record has 7 in field 1 and 2 in field 3, the second 3 in field 3 and 9 in
        // field 5. Merged, the id stays 7, the level 2 gives way to 3, and the coins are added.
        var data = Read<SCInitData>("0A 04 08 07 18 02 0A 04 18 03 28 09");
        Assert.Equal((7, 3, 9), (data.HumanInfo!.Id, data.HumanInfo.Level, data.HumanInfo.Coin));
    }

    [Fact]
    public void Unknown_fields_and_unexpected_wire_types_are_passed_over()
    {
        // Field 7 as a number, eight bytes, a text, a group and four bytes; then field 2 as a number instead of a text.
        var login = Read<CSLogin>("38 01 39 00 00 00 00 00 00 00 00 3A 01 61 3B 08 01 3C 3D 00 00 00 00 10 05 0A 01 61");
        // The account comes last in the body, so it is read correctly only if everything before it
        // was skipped by its exact length.
        Assert.Equal(("a", false), (login.Account, login.HasPassword));
    }

    [Fact]
    public void A_missing_required_field_is_named_by_the_class_that_demands_it()
    {
        // The farm within lacks a required field. Writing names the message that is being written,
        // SCBuildingCreate; reading the same content names the nested record that is incomplete,
        // DFarm.
        var plot = new SCBuildingCreate { Info = new() { Farm = new() { FarmerId = 3 } } };
        (string Type, Action Attempt)[] cases =
        [
            ("CSLogin", () => Write(new CSLogin { Token = "t" })),
            ("CSLogin", () => Read<CSLogin>("12 01 61")),
            ("CSSpker", () => Write(new CSSpker { Id = 1 })),
            ("SCBuildingCreate", () => Write(plot)),
            ("DFarm", () => Read<SCBuildingCreate>("12 04 32 02 08 03")),
            ("SCShipGuardInfoQuery", () => Read<SCShipGuardInfoQuery>("18 01 20 01")),
            ("SCShipBoxUpdate", () => Read<SCShipBoxUpdate>("08 01")),
            ("DHumanPart", () => Read<SCSearchSimilarHumanResult>("0A 02 08 01")),
        ];
        // Assert.Throws accepts this very exception type only, none derived from it, and the text
        // has to match in full.
        foreach (var (type, attempt) in cases)
            Assert.Equal($"Type:{type} has uninitialized fields", Assert.Throws<NotSupportedException>(attempt).Message);
    }

    [Fact]
    public void A_refused_message_leaves_no_bytes_in_the_stream()
    {
        var stream = new MemoryStream();
        var output = new CodedOutputStream(stream);
        Assert.Throws<NotSupportedException>(() => new CSBuyItem { Num = 2 }.WriteTo(output));
        // Without the flush, bytes might still sit in the buffer and the empty stream would prove
        // nothing.
        output.Flush();
        Assert.Equal(0, stream.Length);
    }

    [Fact]
    public void A_change_after_measuring_is_written_in_full()
    {
        var config = new DClientConfig { Mac = "02:00" };
        var login = new CSLogin { Account = "ada", Config = config };
        // Measured only so that a size might be remembered. If the later write relied on it, the
        // longer text of the nested record would not fit.
        login.BytesSize();
        config.DeviceDesc = "a much longer description than before";
        Assert.Equal(config.DeviceDesc, Read<CSLogin>(Hex(Write(login))).Config!.DeviceDesc);
    }

    [Fact]
    public void Writing_a_message_again_allocates_nothing()
    {
        var data = Judge.Copy(Judge.Random(Msg.SCInitData.Descriptor, new Random(5)));
        var buffer = new byte[data.BytesSize()];
        // The buffer and the first write come before the count begins, so whatever is set up only
        // once is not held against the hundred writes that follow.
        data.WriteTo(buffer);

        var before = Allocations.Begin();
        for (var i = 0; i < 100; i++)
            data.WriteTo(buffer);

        // Counts this thread alone, so what other threads allocate meanwhile does not matter.
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>
    /// Tries 50 seeds for each message of the file. The check gets the same Random that has just
    /// built the message, so one seed repeats both the message and whatever the check draws
    /// afterwards, such as the damage.
    /// </summary>
    private static void ForRandomMessages(string family, Action<IMessage, Random> check)
    {
        foreach (var type in Judge.Families.Single(file => file.Name == family).MessageTypes)
        {
            Gen.Int.Sample(seed =>
            {
                var random = new Random(seed);
                check(Judge.Random(type, random), random);
            }, iter: 50, threads: 1);
        }
    }

    /// <summary>
    /// An empty body becomes one random byte. Otherwise half of the bodies are cut to between 0 and
    /// Length - 1 bytes; in the others one to three bytes are overwritten in the given array. A
    /// byte may be hit twice or get its old value, so a body can also come out unchanged.
    /// </summary>
    private static byte[] Damage(byte[] body, Random random)
    {
        if (body.Length == 0)
            return [(byte)random.Next(256)];

        if (random.Next(2) == 0)
            return body[..random.Next(body.Length)];

        for (var left = random.Next(1, 4); left > 0; left--)
            body[random.Next(body.Length)] = (byte)random.Next(256);
        return body;
    }

    /// <summary>
    /// Writes into an array of exactly the measured size and into a stream, and demands the same
    /// bytes. A measure that is too large would leave zeros at the end of the array and show up
    /// here.
    /// </summary>
    private static byte[] Write(IMessageBase message)
    {
        var body = new byte[message.BytesSize()];
        message.WriteTo(body);

        var stream = new MemoryStream();
        using (var output = new CodedOutputStream(stream))
            message.WriteTo(output);
        Assert.Equal(body, stream.ToArray());
        return body;
    }

    private static T Read<T>(string hex) where T : IMessageBase, new() => Serializer.Deserialize<T>(new MemoryStream(Bytes(hex)));

    private static byte[] Bytes(string hex) => Convert.FromHexString(hex.Replace(" ", ""));

    /// <summary>
    /// BitConverter gives 08-05, and the tables above have 08 05.
    /// </summary>
    private static string Hex(byte[] bytes) => BitConverter.ToString(bytes).Replace('-', ' ');
}
