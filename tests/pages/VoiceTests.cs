/*
 * Checks how voice messages are read, recorded and shown in the voice popup. Tests open the screen
 * with a stored message or none, tap its button and raise the chat events by which a recording's
 * result and level arrive. They then look at the messages sent to the server or at the screen's
 * parts.
 */
using BrixGame;
using msg;
using Stage;
using Events = BrixGame.Events;

namespace Tests.Pages;

[Collection("stage")]
public sealed class VoiceTests : PagesFixture
{
    private const string File = "voice/UI-VoiceMessage";

    [Theory]
    [InlineData("abc1|3", "abc1|3")]
    [InlineData("abc1|99", "abc1|5")]
    [InlineData("abc1|0", null)]
    [InlineData("abc1", null)]
    [InlineData("abc1|three", null)]
    [InlineData("abc1|3\n", null)]
    [InlineData("../login.key|3", null)]
    public void What_another_player_has_stored_is_checked(string stored, string? taken) => Assert.Equal(taken, VoiceMessage.FromHouse(stored)?.ToString());

    [Fact]
    public void Only_the_result_of_the_own_recording_becomes_the_houses_message()
    {
        var screen = Open(File, "");
        Events.Chat.SendChatMsgBySDK.SafeInvoke("[2|chat]");

        Tap(screen.Child("bg/Button")!);
        // The bracketed part counts, wherever it stands in the text: number 3 and key xyz become
        // "xyz11|3". The results before the tap and after this one must send nothing.
        Events.Chat.SendChatMsgBySDK.SafeInvoke("abc[3|xyz]def");
        Events.Chat.SendChatMsgBySDK.SafeInvoke("[4|chat]");

        Assert.Equal("xyz11|3", Sent.OfType<CSSpker>().Single().Msg);
    }

    [Fact]
    public void A_neighbours_message_is_not_taken_home_nor_does_his_popup_close_the_next_screen()
    {
        Player.NeighborId = 7;
        Open(File, "theirs|3");
        Screens.HideFrame(VoiceMessageUILogic.Template);
        Frames(12);

        Player.NeighborId = PlayerInfo.InvalidNeighborId;
        var screen = Open(File, "");
        Tap(screen.Child("bg/Button")!);
        // A result without a recording. The 150 frames after it give a closing left over from the
        // neighbour's popup time to show itself.
        Events.Chat.SendChatMsgBySDK.SafeInvoke("[0|]");
        Frames(5 * 30);

        Assert.True(Screens.IsVisible(VoiceMessageUILogic.Template));
        Assert.True(screen.Child("bg/Center03")!.ActiveSelf);
    }

    /// <summary>
    /// A plain scale from 40 to 95 would give 30/55, about 0.545, for 70, which the tolerance of
    /// 0.001 refuses.
    /// </summary>
    [Theory]
    [InlineData(40, 0)]
    [InlineData(70, 0.5f)]
    [InlineData(95, 1)]
    public void The_meter_follows_the_level(float level, float fill)
    {
        var screen = Open(File, "");
        screen.Child("Vioce")!.SetActive(true);

        Events.Chat.ChatLevel.SafeInvoke(level);
        Frames(20);

        Assert.Equal(fill, screen.Child("Vioce/BG/progressBar/Image")!.Get<Image>()!.FillAmount, 0.001f);
    }
}
