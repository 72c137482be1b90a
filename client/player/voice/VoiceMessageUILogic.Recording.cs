/*
 * Records a spoken message while a button is held and stores it in the voice house. A press starts
 * the recorder; a release either cancels, if the button was slid far enough left, or uploads and
 * lowers ReciveRecordDiscard so that ReciveRecordResult accepts one answer. Store then updates the
 * house, sends the message and, through the static fields, watches for a broken line, after which
 * StoreAgain may send it once more. InitRecorder and DisposeRecorder must stay in step, as the
 * events subscribed in one are released in the other.
 */
using System.Numerics;
using BrixGame.Events;
using msg;
using Stage;
using Utils;

namespace BrixGame;

/// <content>Hold the button, speak, let go; or slide it to the left to think better of it.</content>
public sealed partial class VoiceMessageUILogic
{
    private const int Upload = 0, Cancel = 1;
    /// <summary>
    /// A quarter of 200 is 50: letting go with the button more than 50 to the left of its home
    /// cancels, exactly 50 still uploads.
    /// </summary>
    private const float RecordVoiceBtnMoveLimit = 200, CancellingShare = 0.25f;

    /// <summary>Seconds in which a dead line is noticed: what was sent so shortly before may not have arrived.</summary>
    private const float InDoubt = 60;

    /// <summary>
    /// Levels are cut to the range 50 to 90 and spread over the bar: 50 and below give 0, 70 gives
    /// 0.5, 90 and above give 1.
    /// </summary>
    private const float Quietest = 50, Loudest = 90, LevelSeconds = 0.5f;

    /// <summary>
    /// Static, because Doubt and StoreAgain can stay registered when the screen has gone. Each
    /// Store overwrites all three, so the last recording is the one watched.
    /// </summary>
    private static CSSpker sent = new();
    private static float sentAt;
    private static bool isInDoubt;

    private GameCountDown? RecordVoiceTimeText;
    private GameLabel? RecordingVoiceText;
    private GameButton? RecordVoiceBtn;
    private GameUIComponent? VoiceRoot;
    private GameImage? DragImage, RecordTimeIamge, RecordVoiceImage;
    private TweenFillAmount? RecordTimeTweenFillAmount, RecordVoiceTweenFillAmount;
    private Vector2 RecordVoiceBtnSavePostion;
    private bool isRecording;

    /// <summary>Whether what the recorder answers is meant for somebody else: so it is, but between a release and its result.</summary>
    private bool ReciveRecordDiscard = true;

    /// <summary>The house for which the recording is: the player may be on another farm when its result comes.</summary>
    private long recordedHouse;

    private void InitRecorder()
    {
        RecordVoiceTimeText = Make<GameCountDown>("bg:Center01:Text01");
        RecordingVoiceText = Make<GameLabel>("bg:Center01:Button02:Text");
        DragImage = Make<GameImage>("bg:Center01:Button02:Image");
        VoiceRoot = Make<GameUIComponent>("Vioce");
        RecordTimeIamge = Make<GameImage>("Vioce:BG:Image");
        RecordVoiceImage = Make<GameImage>("Vioce:BG:progressBar:Image");
        RecordTimeTweenFillAmount = RecordTimeIamge?.GetComponent<TweenFillAmount>();
        RecordVoiceTweenFillAmount = RecordVoiceImage?.GetComponent<TweenFillAmount>();
        // At the full five seconds the recording ends as if the button had been let go. The real
        // release afterwards finds isRecording false and does nothing.
        RecordTimeTweenFillAmount?.SetOnFinished(() => RecordVoiceBtnUpFun(null));
        VoiceRoot?.SetVisible(false);

        RecordVoiceBtn = Make<GameButton>("bg:Button");
        RecordVoiceBtn?.AddPressDownCallBack(RecordVoiceBtnDownFun);
        RecordVoiceBtn?.AddPressUpCallBack(RecordVoiceBtnUpFun);
        RecordVoiceBtn?.AddDragCallBack(RecordVoiceBtnDragFun);
        RecordVoiceBtnSavePostion = RecordVoiceBtn?.UIPosition ?? default;

        Chat.SendChatMsgBySDK += ReciveRecordResult;
        Chat.ChatLevel += ChatLevel;
        Common.OnApplicationFocusLost += OnFocusLost;
        SDKFunctions.Chat.OnChatFail += OnRecordingFailed;
    }

    private void DisposeRecorder()
    {
        Chat.SendChatMsgBySDK -= ReciveRecordResult;
        Chat.ChatLevel -= ChatLevel;
        Common.OnApplicationFocusLost -= OnFocusLost;
        SDKFunctions.Chat.OnChatFail -= OnRecordingFailed;
    }

    private void RecordVoiceBtnDownFun(SceneObject pressed)
    {
        if (isRecording)
            return;

        isRecording = true;
        ShowPage(RecordVoiceInfo);
        RecordingVoiceText?.Text = LocaleMod.GetString("Drag to Cancel");
        if (RecordVoiceTimeText is { } clock)
        {
            clock.Reset();
            (clock.IsAddMode, clock.IsHourNoShow) = (true, true);
            clock.StartRun();
        }

        foreach (var part in (GameUIComponent?[])[VoiceRoot, RecordTimeIamge, RecordVoiceImage, DragImage])
            part?.SetVisible(true);
        Run(RecordTimeTweenFillAmount, 0, 1, VoiceMessage.LongestSeconds);
        RecordVoiceImage?.FillAmmount = 0;
        PlatformSDK.Instance.StartRecordVoice(PlayerInfo.Instance.HumanId);
    }

    private void ChatLevel(float level) =>
        Run(RecordVoiceTweenFillAmount, RecordVoiceImage?.FillAmmount ?? 0, (Math.Clamp(level, Quietest, Loudest) - Quietest) / (Loudest - Quietest), LevelSeconds);

    private void RecordVoiceBtnDragFun(SceneObject dragged, Vector2 delta, Vector2 position)
    {
        if (!isRecording)
            return;

        var home = RecordVoiceBtnSavePostion;
        // The drag is divided by the canvas scale: 30 at a scale of 1.5 moves the button by 20. It
        // can go left by up to 200 and not right of its home.
        var x = RecordVoiceBtn!.UIPosition.X + delta.X / UiKitUtils.CanvasScalerValue;
        RecordVoiceBtn.UIPosition = home with { X = Math.Clamp(x, home.X - RecordVoiceBtnMoveLimit, home.X) };
    }

    private void RecordVoiceBtnUpFun(SceneObject? released)
    {
        if (!isRecording)
            return;

        if (RecordVoiceBtnSavePostion.X - RecordVoiceBtn!.UIPosition.X > RecordVoiceBtnMoveLimit * CancellingShare)
        {
            CancelRecording();
            return;
        }

        // Has to follow the test above, because it puts the button back and the distance would
        // then be 0.
        StopRecording();
        (ReciveRecordDiscard, recordedHouse) = (false, Events.VoiceHouse.GetVoiceHouseId.SafeInvoke());
        RecordingVoiceText?.Text = LocaleMod.GetString("Upload...");
        DragImage?.SetVisible(false);
        // The flag and the house are set before this call, so that a result arriving during it is
        // still accepted.
        PlatformSDK.Instance.EndRecordVoice(Upload);
        Guide.RecordDone.SafeInvoke();
    }

    private void OnFocusLost()
    {
        if (isRecording)
            CancelRecording();
    }

    /// <summary>The host has told the player why.</summary>
    private void OnRecordingFailed()
    {
        if (!isRecording && ReciveRecordDiscard)
            return;

        // What fails while the player speaks is not the recording before, whose result may still come.
        ReciveRecordDiscard |= !isRecording;
        // Clears isRecording, so it must come after the line above, which reads it.
        StopRecording();
        ShowHeldMessage();
    }

    private void CancelRecording()
    {
        StopRecording();
        PlatformSDK.Instance.EndRecordVoice(Cancel);
        ShowHeldMessage();
    }

    private void StopRecording()
    {
        isRecording = false;
        RecordVoiceTimeText?.EndRun();
        VoiceRoot?.SetVisible(false);
        RecordVoiceBtn?.UIPosition = RecordVoiceBtnSavePostion;
    }

    private void ReciveRecordResult(string result)
    {
        // An empty result leaves the wait as it is, and the next one is still taken.
        if (ReciveRecordDiscard || result.Length == 0)
            return;

        ReciveRecordDiscard = true;
        var recorded = VoiceMessage.FromRecorder(result);
        UITips.ShowTextTipsinCenter.SafeInvoke(LocaleMod.GetString(recorded is null ? "ReciveRecordTimeFail" : "ReciveRecordSuccess"));
        // The player's converted id is appended to the recorder's key. FromRecorder allows a key
        // of 80 characters and FromHouse one of 96, so the addition has room for 16; a longer key
        // would be read as no message.
        if (recorded is not null)
            Store(recorded with { Key = recorded.Key + SDKUtils.Convert10To32(PlayerInfo.Instance.HumanId) });
        ShowHeldMessage();
    }

    private void Store(VoiceMessage message)
    {
        Hold(message);
        Events.VoiceHouse.UpdateVoiceInfo.SafeInvoke(message.ToString());
        (sent, sentAt, isInDoubt) = (new CSSpker { Id = recordedHouse, Msg = message.ToString() }, TimeUtil.RealtimeSinceStartup, false);
        Functions.Net.Send.SafeInvoke(sent);
        // Taken off first, so that a second recording does not leave Doubt subscribed twice.
        Events.Net.OnClose -= Doubt;
        Events.Net.OnClose += Doubt;
        MsgHandler.Reg(MsgDef.SCInitData, StoreAgain);
    }

    /// <summary>
    /// Sent at 100, a close at 150 raises doubt and one at 170 does not. Doubt once raised stays
    /// until the next Store, whoever closed the line.
    /// </summary>
    private static void Doubt(bool isOwnWish) => isInDoubt |= TimeUtil.RealtimeSinceStartup < sentAt + InDoubt;

    /// <summary>The farm comes anew after a broken line. If its parrot does not know the recording, that was lost on the way.</summary>
    private static void StoreAgain(object message)
    {
        MsgHandler.UnReg(MsgDef.SCInitData, StoreAgain);
        Events.Net.OnClose -= Doubt;
        var house = ((SCInitData)message).BuildingsList?.Find(static building => building.Id == sent.Id);
        // Nothing is sent again if the farm lacks the house, already has this message, or the line
        // did not close soon after sending; in the last case the farm's own record stands.
        if (house is null || house.Spker?.Msg == sent.Msg || !isInDoubt)
            return;

        Functions.Net.Send.SafeInvoke(sent);
        // The house is only being put up.
        Common.NextFrameExecute += static () => Events.VoiceHouse.UpdateVoiceInfo.SafeInvoke(sent.Msg);
    }
}
