/*
 * Taps, holds and drags button widgets with a simulated pointer and checks which callbacks run and
 * which sounds play. The constructor puts a recording proxy in place of the global audio manager
 * and sends message tips into the same list as clicks, so one comparison shows their order.
 * MakeButton builds an object with its widget, and Tap or Pointers then works on it. The replaced
 * globals are static, so Dispose has to undo them, and the shared collection keeps these tests
 * from running beside others in it.
 */
using System.Numerics;
using System.Reflection;
using BrixEngine;
using BrixGame;
using Stage;

namespace Tests.UI;

[Collection("stage")]
public sealed class ButtonTests : WidgetFixture
{
    private readonly UILogicBase logic = new();
    private readonly SoundLog sounds;
    private readonly List<string> calls = [];

    public ButtonTests()
    {
        // The proxy that Create returns derives from SoundLog and also implements the audio
        // interface, so one object serves the game as manager and the tests as log.
        sounds = (SoundLog)DispatchProxy.Create<IBrixAudioMgr, SoundLog>();
        BrixRootCore.BrixAudioMgr = (IBrixAudioMgr)(object)sounds;
        FrameMgr.Instance = new FrameMgr();
        FrameMgr.Instance.ResetUIRootForScreen(Root.SceneObject);
        BrixGuiExtensions.GameShowMesageTips += Tip;
    }

    public override void Dispose()
    {
        // The static event would otherwise hold on to this test object and go on adding tips to
        // its list.
        BrixGuiExtensions.GameShowMesageTips -= Tip;
        BrixRootCore.BrixAudioMgr = null!;
        FrameMgr.Instance = new FrameMgr();
        base.Dispose();
    }

    [Fact]
    public void A_tap_sounds_only_if_it_does_something()
    {
        var button = MakeButton<GameButton>("button");
        Tap();
        button.AddClickCallBack(Note);
        button.AddClickCallBack(Note);
        Tap();
        button.SetClickPlaySound("scene_sound_harvest.wav");
        button.RemoveClickCallBack(Note);
        Tap();
        button.SetClickPlaySound("");
        Tap();
        button.SetGray(true);
        Tap();

        // The callback was added twice and runs twice, and one removal takes away one of them: 2 +
        // 1 + 1 = 4 calls. The first tap finds no callback and the last a grey button, so neither
        // adds a call or a sound.
        Assert.Equal(["button", "button", "button", "button"], calls);
        Assert.Equal(["ui_sound_open.wav", "scene_sound_harvest.wav"], sounds.Played);
    }

    [Fact]
    public void What_costs_something_takes_two_taps_on_one_button()
    {
        var first = MakeButton<GameButtonConfirm>("first", -200);
        var second = MakeButton<GameButtonConfirm>("second", 200);
        (first.ClickTipStr, second.ClickTipStr) = ("Pay 5?", "Pay 9?");
        first.AddClickCallBack(Note);
        second.AddClickCallBack(Note);

        Tap(-200);
        Frames(5);
        Assert.NotEqual(Vector3.One, first.sceneObject!.Transform.LocalScale);
        // A tap on another button takes back the first one's pending confirmation and its pulsing
        // size, so the first needs two taps again.
        Tap(200);
        Assert.Equal((GameButtonConfirm.ConfirmState.NoneClick, Vector3.One), (first.CurConfirmState, first.sceneObject.Transform.LocalScale));
        Tap(-200);
        Tap(-200);

        Assert.Equal(["Pay 5?", "Pay 9?", "Pay 5?", "first"], calls);
        Assert.Equal(["scene_sound_speed_02.wav", "scene_sound_speed_02.wav", "scene_sound_speed_02.wav", "ui_sound_open.wav"], sounds.Played);

        // While this answers false, a tap leaves the button in NoneClick.
        first.IsCanAgainClick = new Func<bool>(static () => false);
        Tap(-200);
        Assert.Equal(GameButtonConfirm.ConfirmState.NoneClick, first.CurConfirmState);
    }

    [Fact]
    public void A_button_that_pulses_has_its_own_size_again_once_it_has_been_tapped()
    {
        var pay = MakeButton<GameButtonConfirm>("pay");
        // Press feedback and the pulse between the two taps both change the scale. Twelve frames,
        // 0.4 seconds at 30 a second, outlast the 0.07 seconds of feedback, so any other size at
        // the end would be a leftover.
        var feedback = pay.sceneObject!.Add<UIButtonScale>();
        (feedback.pressed, feedback.duration) = (new Vector3(0.93f), 0.07f);
        pay.AddClickCallBack(Note);

        Tap();
        Frames(12);
        Tap();
        Frames(12);

        Assert.Equal(("pay", Vector3.One), (calls[^1], pay.sceneObject.Transform.LocalScale));
    }

    /// <summary>
    /// At 30 frames a second 5 frames are 0.17 seconds, short of the 0.3 needed, and 12 are 0.4.
    /// The frames after the release show that a short press starts nothing late.
    /// </summary>
    [Theory]
    [InlineData(5, new string[0])]
    [InlineData(12, new[] { "long", "end" })]
    public void A_long_press_begins_after_its_time_and_ends_with_the_finger(int frames, string[] expected)
    {
        var button = MakeButton<GameButton>("button");
        button.SetClickLongTime(0.3f);
        button.AddLongClickCallBack(() => calls.Add("long"), () => calls.Add("end"));

        Pointers.Press(0, At(0, 0));
        Frames(frames);
        Pointers.Release(0, At(0, 0));
        Frames(12);

        Assert.Equal(expected, calls);
    }

    [Fact]
    public void A_held_button_repeats_until_it_is_let_go_or_hidden()
    {
        var button = MakeButton<GamePressButton>("button");
        button.AddCallback(held => calls.Add(held > 0 ? "again" : "tap"), 0.1f);
        Tap();
        Assert.Equal(["tap"], calls);

        calls.Clear();
        Pointers.Press(0, At(0, 0));
        // Fourteen frames, about 0.47 seconds, pass without a repeat although the interval is 0.1,
        // so a hold waits longer before its first repeat.
        Run(14);
        Assert.Empty(calls);
        Run(20);
        Assert.InRange(calls.Count, 3, 6);

        calls.Clear();
        // The pointer is still down. Hiding alone must end the hold, and showing the button again
        // must not resume it.
        button.OnHide();
        button.OnShow(null);
        Run(30);
        Assert.Empty(calls);

        void Run(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                Frames();
                button.OnUpdate();
            }
        }
    }

    [Theory]
    [InlineData("grey", false)]
    [InlineData("off", false)]
    [InlineData("group", false)]
    [InlineData("hidden", false)]
    [InlineData("pale", true)]
    public void A_held_button_that_is_switched_off_stops_until_it_is_pressed_anew(string how, bool goesOn)
    {
        var button = MakeButton<GamePressButton>("button");
        button.AddCallback(_ => calls.Add("again"), 0.1f);
        Pointers.Press(0, At(0, 0));
        Assert.True(Answers());

        Switch(false);
        Assert.Equal(goesOn, Answers());
        Switch(true);
        Assert.Equal(goesOn, Answers());
        Pointers.Release(0, At(0, 0));

        // Now the press falls while the button is off. Switching it on under the same finger must
        // not start the repeats, except in the pale case, which never stops them.
        Switch(false);
        Pointers.Press(0, At(0, 0));
        Assert.Equal(goesOn, Answers());
        Switch(true);
        Assert.Equal(goesOn, Answers());
        Pointers.Release(0, At(0, 0));
        Pointers.Press(0, At(0, 0));
        Assert.True(Answers());

        void Switch(bool on)
        {
            if (how == "grey")
                button.SetGray(!on);
            else if (how == "off")
                button.Enable = on;
            else if (how == "group")
                (Root.Get<CanvasGroup>() ?? Root.SceneObject.Add<CanvasGroup>()).IsInteractable = on;
            else if (how == "hidden")
                Root.SceneObject.SetActive(on);
            else
                button.ShowEnable = on;
        }

        // The widget repeats in its OnUpdate, which is called by hand after each frame. Thirty
        // frames are one second, enough to get past the delay before the first repeat.
        bool Answers()
        {
            calls.Clear();
            for (var i = 0; i < 30; i++)
            {
                Frames();
                button.OnUpdate();
            }

            return calls.Count > 0;
        }
    }

    [Fact]
    public void A_button_wears_a_sign_with_a_number()
    {
        var thing = Add<Image>(Root, "button").SceneObject;
        thing.Add<Button>();
        Build(thing, "numkuang");
        Build(thing, "num").Add<Text>();
        var button = GameUIComponent.Make<GameIndicateButton>(thing, logic, null)!;
        Assert.False(thing.Child("numkuang")!.ActiveSelf || thing.Child("num")!.ActiveSelf);

        button.ShowSign(true, 7);
        Assert.Equal((true, true, 7), (thing.Child("numkuang")!.ActiveSelf, thing.Child("num")!.ActiveSelf, button.Number));
        // Zero hides num but leaves numkuang showing.
        button.ShowSign(true, 0);
        Assert.Equal((true, false), (thing.Child("numkuang")!.ActiveSelf, thing.Child("num")!.ActiveSelf));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_tap_turns_a_toggle_button_over_once(bool isItsOwnToggle)
    {
        var thing = Add<Image>(Root, "box").SceneObject;
        // The toggle sits on the tapped object or on a child of it. Two flips in one tap would
        // leave it off, which the first check would catch.
        var toggle = isItsOwnToggle ? thing.Add<Toggle>() : new SceneObject("inside", thing, rect: true).Add<Toggle>();
        var box = GameUIComponent.Make<GameToggleButton>(thing, logic, null)!;
        box.AddPressDownCallBack(static _ => { });
        box.AddChangeCallBack(on => calls.Add($"{on}"));

        Tap();
        Assert.True(toggle.IsOn && box.Checked);
        Tap();
        Assert.False(box.Checked);
        box.Enabled = false;
        Tap();

        Assert.Equal(["True", "False"], calls);
        Assert.Equal(["ui_sound_change.wav", "ui_sound_change.wav"], sounds.Played);
    }

    [Theory]
    [InlineData(5, false)]
    [InlineData(60, true)]
    public void A_long_press_bears_a_trembling_finger_but_not_one_that_leaves(float way, bool ends)
    {
        var button = MakeButton<GameButton>("button");
        button.SetClickLongTime(0.3f);
        button.AddLongClickCallBack(() => calls.Add("long"), () => calls.Add("end"), fingerCanDrag: true);
        Pointers.Press(0, At(0, 0));
        Frames(15);

        // The drag is raised directly, without moving the pointer. A way of 5 is borne and 60 ends
        // the press at once, after which the release must not add a second end.
        BrixGame.Events.Scene.OnUIElementDrag?.Invoke(new TouchGesture { Position = new Vector2(way, 0) });
        Assert.Equal(ends, calls.Contains("end"));

        Pointers.Release(0, At(0, 0));
        // Two nulls take the callbacks away, so the second long hold adds nothing to the list.
        button.RemoveLongClickCallBack(null, null);
        Pointers.Press(0, At(0, 0));
        Frames(15);
        Assert.Equal(["long", "end"], calls);
    }

    private T MakeButton<T>(string name, float x = 0) where T : GameButton, new()
    {
        var thing = Add<Image>(Root, name, x).SceneObject;
        thing.Get<Image>()!.Sprite = new Sprite(Texture.White);
        thing.Add<Button>();
        Frames();
        return GameUIComponent.Make<T>(thing, logic, null)!;
    }

    private void Tap(float x = 0)
    {
        // A frame passes before each tap, but press and release share one, so no hold time builds
        // up.
        Frames();
        Pointers.Press(0, At(x, 0));
        Pointers.Release(0, At(x, 0));
    }

    private void Note(SceneObject button) => calls.Add(button.Name);

    private void Tip(string text) => calls.Add(text);
}
