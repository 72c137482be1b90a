/*
 * Exercises the alert box the way a player meets it. A test asks through the static methods of
 * Alert, lets frames pass, presses a button with Answer and compares what the handlers wrote into
 * the answers list. Questions pile up: the latest is on show, and an earlier one returns once
 * those above it are answered or withdrawn. Within the box, Alert1 holds the question with two
 * buttons, Alert2 the notice with one, and Alert3 the purchase of items.
 */
using BrixGame;
using BrixGame.ScriptHost;
using Stage;

namespace Tests.UI;

[Collection("stage")]
public sealed class AlertTests : ScreenFixture
{
    private readonly List<string> answers = [];

    public AlertTests() => AddContent("ui-commonoper/UI-Alert.template");

    /// <summary>
    /// Looked up anew each time, because the frame is destroyed some time after it was closed; it
    /// fails if there is no frame.
    /// </summary>
    private SceneObject Box => Screens.GetFrame("UI-Alert")!.SceneObject!;

    [Theory]
    [InlineData("Window/Alert1/Button-QueRen", "Yes")]
    [InlineData("Window/Alert1/Button-QuXiao", "No")]
    [InlineData("Window/Button", "Close")]
    [InlineData("CloseBtn", "Close")]
    public void Every_way_out_of_a_question_is_an_answer(string button, string answer)
    {
        Alert.ShowExt("Sell the cow?", e => answers.Add($"{e.detail}"));
        Frames(30);
        Answer(button);
        Frames(10);

        Assert.Equal([answer], answers);
        Assert.False(Screens.IsVisible("UI-Alert"));
        // Ten frames after the answer the box still exists and has only been moved to a layer that
        // is not drawn.
        Assert.Equal(LayerDef.Number("NoDrawUI"), Box.Layer);
    }

    [Fact]
    public void A_question_in_answer_to_a_question_stays_open()
    {
        // The second question is asked from within the first one's handler, while the box is about
        // to close. That closing must not take the new question with it, hence the thirty frames
        // before the check.
        Alert.Show("Really?", () => Alert.Show("Really really?", () => answers.Add("yes")));
        Frames(30);
        Answer("Window/Alert1/Button-QueRen");
        Frames(30);

        Assert.True(Screens.IsVisible("UI-Alert"));
        Assert.Equal("Really really?", Text("Window/Alert1/Text"));
        Answer("Window/Alert1/Button-QueRen");
        Frames(10);
        Assert.Equal(["yes"], answers);
    }

    [Fact]
    public void The_buttons_answer_the_question_that_is_to_be_read()
    {
        Alert.Show("Sell the cow?", () => answers.Add("sold"));
        Frames(30);
        // No frames pass from here to the tap: text, visible part and handler must have changed by
        // the time Show returns, or the tap would sell the cow.
        Alert.Show("The ship has arrived.", () => answers.Add("read"), hideAlert1: true);

        Assert.Equal("The ship has arrived.", Text("Window/Alert2/Text"));
        Assert.False(Box.Child("Window/Alert1")!.ActiveSelf);
        Answer("Window/Alert2/Button-QueRen");
        Assert.Equal(["read"], answers);
    }

    [Fact]
    public void A_notice_that_somebody_waits_for_cannot_be_missed()
    {
        Alert.Show("The connection is lost.", () => answers.Add("again"), hideAlert1: true);
        // Same words, but a question without a handler. Once it is answered the box must stay
        // open, and two presses beside it do not close it, as somebody still waits for the notice.
        Alert.Show("The connection is lost.", null);
        Frames(30);
        Answer("Window/Alert1/Button-QueRen");
        Frames(30);
        Answer("CloseBtn");
        Frames(30);
        Answer("CloseBtn");

        Assert.False(Box.Child("Window/Button")!.ActiveSelf);
        Assert.True(Screens.IsVisible("UI-Alert"));
    }

    [Fact]
    public void Of_several_questions_with_the_same_words_the_last_is_answered_and_the_others_are_closed()
    {
        // The Action given to Show is not run when its question is merely closed, so "hen" is
        // missing from the answers, whereas ShowExt handlers hear Close.
        Alert.Show("Really?", new ScriptCallable(() => answers.Add("hen")).Run);
        foreach (var animal in new[] { "cow", "pig" })
            Alert.ShowExt("Really?", e => answers.Add($"{animal} {e.detail}"));
        // Also one that waits behind another question.
        Alert.ShowExt("Leave the game?", e => answers.Add($"leave {e.detail}"));
        // Closes "pig" although another question lies above it. Goat is now on top and is answered
        // first, then the question about leaving.
        Alert.ShowExt("Really?", e => answers.Add($"goat {e.detail}"));
        for (var question = 0; question < 2; question++)
        {
            Frames(30);
            Answer("Window/Alert1/Button-QueRen");
        }
        Frames(30);

        Assert.Equal(["cow Close", "pig Close", "goat Yes", "leave Yes"], answers);
        Assert.False(Screens.IsVisible("UI-Alert"));
    }

    [Fact]
    public void Two_who_insist_on_an_answer_do_not_drive_each_other_away_for_ever()
    {
        var asked = 0;
        Insist("cow");
        // Closes the cow's question, whose handler at once asks again. That must not close the
        // pig's in turn; the cow now lies on top and is answered first.
        Insist("pig");
        for (var question = 0; question < 2; question++)
        {
            Frames(30);
            Answer("Window/Alert1/Button-QueRen");
        }

        Assert.Equal(["cow", "pig"], answers);

        void Insist(string animal)
        {
            // The limit ends the mutual asking if it ever fails to settle, so the test fails
            // instead of overflowing the stack.
            if (++asked < 100)
                Alert.ShowExt("Really?", e =>
                {
                    if (e.detail == CloseEvent.CloseTypes.Yes)
                        answers.Add(animal);
                    else
                        Insist(animal);
                });
        }
    }

    [Fact]
    public void Who_asks_the_same_twice_hears_one_answer()
    {
        // Both delegates name the same method on the same target and so are equal. The first
        // question is therefore not closed with an answer of its own, and no "Close" appears.
        for (var time = 0; time < 2; time++)
            Alert.ShowExt("The login was refused.", Hear);
        Frames(30);
        Answer("Window/Alert1/Button-QueRen");

        Assert.Equal(["Yes"], answers);

        void Hear(CloseEvent e) => answers.Add($"{e.detail}");
    }

    [Fact]
    public void A_question_that_asks_itself_again_is_one_question_however_often_it_is_asked()
    {
        for (var time = 0; time < 2; time++)
        {
            // Declared inside the loop, so the second pass has a different delegate with the same
            // words. If replacing a question ran its Action, this one would show itself again
            // without end.
            Action? ask = null;
            ask = () => Alert.Show("Still there?", ask);
            Alert.Show("Still there?", ask);
            Frames(30);
        }

        Assert.True(Screens.IsVisible("UI-Alert"));
    }

    [Fact]
    public void The_tutorial_spares_a_notice_that_waits_behind_a_question()
    {
        Alert.Show("The connection is lost.", () => answers.Add("again"), hideAlert1: true);
        Alert.Show("Leave the farm?", null);
        Frames(30);
        // Taken while the notice is covered: its button must work all the same when it comes up
        // later, with the block still in force.
        var block = GuideUtil.InvalidRaycastTarget(null, null);

        Answer("Window/Alert1/Button-QuXiao");
        Frames(30);
        Answer("Window/Alert2/Button-QueRen");
        // Handed back before the assertion, so that a failing one does not leave the block to
        // other tests.
        GuideUtil.ValidateCollider(block);

        Assert.Equal(["again"], answers);
    }

    [Fact]
    public void Captions_hold_for_one_question()
    {
        // The first text goes to QuXiao and the third to QueRen. Both calls must come before the
        // question they are meant for.
        Alert.SetbtnShowText("Stay", "Fine", "Leave");
        Alert.setCDTimer("9 s");
        Alert.ShowExt("Leave the league?", _ => { });
        Frames(30);
        Assert.Equal(("Stay", "Leave", "9 s"), (Text("Window/Alert1/Button-QuXiao/Text"), Text("Window/Alert1/Button-QueRen/Text"), Text("Window/Alert1/Time-Text")));

        Answer("Window/Alert1/Button-QuXiao");
        // Long enough for the box to be destroyed.
        Frames(200);
        Assert.Null(Screens.GetFrame("UI-Alert"));
        Alert.ShowExt("Leave the farm?", _ => { });
        Assert.Equal((LocaleMod.GetString("QuXiao"), ""), (Text("Window/Alert1/Button-QuXiao/Text"), Text("Window/Alert1/Time-Text")));
    }

    [Fact]
    public void A_question_that_another_has_covered_comes_back_with_its_own_captions()
    {
        Alert.SetbtnShowText("Leave", "", "Try again");
        Alert.ShowExt("The login was refused.", e => answers.Add($"login {e.detail}"));
        for (var presses = 0; presses < 3; presses++)
        {
            Frames(30);
            // Asked three times by an equal handler, this counts as one question, so a single
            // "leave No" is expected and one answer uncovers the login.
            Alert.ShowExt("Leave the farm?", e => answers.Add($"leave {e.detail}"));
        }

        Assert.Equal(LocaleMod.GetString("QueRen"), Text("Window/Alert1/Button-QueRen/Text"));
        Answer("Window/Alert1/Button-QuXiao");
        Frames(30);
        Assert.Equal(("The login was refused.", "Try again"), (Text("Window/Alert1/Text"), Text("Window/Alert1/Button-QueRen/Text")));
        Answer("Window/Alert1/Button-QueRen");
        Frames(30);

        Assert.Equal(["leave No", "login Yes"], answers);
        Assert.False(Screens.IsVisible("UI-Alert"));
    }

    [Fact]
    public void Captions_that_are_set_for_the_next_question_do_not_stay_on_the_open_one()
    {
        Alert.Show("Sell the cow?", () => { });
        Frames(30);
        Alert.SetbtnShowText("Leave", "", "Try again");
        Alert.ShowExt("The login was refused.", _ => { });
        Assert.Equal("Leave", Text("Window/Alert1/Button-QuXiao/Text"));

        Answer("Window/Alert1/Button-QuXiao");

        // No frames have passed since the answer: the earlier question must be back at once, with
        // the default caption and not "Leave".
        Assert.Equal(("Sell the cow?", LocaleMod.GetString("QuXiao")), (Text("Window/Alert1/Text"), Text("Window/Alert1/Button-QuXiao/Text")));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_question_that_is_taken_away_leaves_nothing_behind(bool withAllScreens)
    {
        Alert.ShowExt("Leave the league?", e => answers.Add($"{e.detail}"));
        // Set while a question is open, these wait for the next one. Taking the box away must
        // discard them, or they would turn up on "Sell the cow?".
        Alert.SetbtnShowText("Stay", "Fine", "Leave");
        Alert.setCDTimer("9 s");
        Frames(30);
        if (withAllScreens)
            Screens.HideAllFrames(destroy: true);
        else
            Alert.Hide();
        Frames(30);

        Alert.Show("Sell the cow?", null);
        Frames(30);
        Assert.Equal((LocaleMod.GetString("QuXiao"), ""), (Text("Window/Alert1/Button-QuXiao/Text"), Text("Window/Alert1/Time-Text")));
        Answer("Window/Alert1/Button-QuXiao");

        Assert.False(Screens.IsVisible("UI-Alert"));
        // Hide counts as closing and tells the handler so; destroying all the screens drops the
        // question without a word.
        Assert.Equal(withAllScreens ? [] : ["Close"], answers);
    }

    /// <summary>
    /// With 0 frames the question is withdrawn right after it was asked, with 30 after the box has
    /// had time to open.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(30)]
    public void A_question_that_is_withdrawn_is_not_answered_and_uncovers_the_one_before(int frames)
    {
        Alert.ShowExt("Sell the cow?", e => answers.Add($"cow {e.detail}"));
        Alert.ShowExt("The login was refused.", Hear);
        Alert.ShowExt("Leave the farm?", e => answers.Add($"leave {e.detail}"));
        Frames(frames);
        // Takes the middle one of three. The handler is found by equality, since each use of Hear
        // makes a new delegate. The top question stays, and answering it leads straight to the
        // cow.
        Alert.Withdraw(Hear);
        Frames(30);
        Answer("Window/Alert1/Button-QuXiao");
        Frames(30);
        Assert.Equal("Sell the cow?", Text("Window/Alert1/Text"));
        Answer("Window/Alert1/Button-QuXiao");
        Assert.Equal(["leave No", "cow No"], answers);

        Alert.ShowExt("The login was refused.", Hear);
        Frames(frames);
        // This time nothing lies beneath, so the box itself must close, and the count of two shows
        // that Hear was not called.
        Alert.Withdraw(Hear);
        Frames(30);
        Assert.False(Screens.IsVisible("UI-Alert"));
        Assert.Equal(2, answers.Count);

        void Hear(CloseEvent e) => answers.Add($"login {e.detail}");
    }

    [Theory]
    [InlineData(States.INIT, false)]
    [InlineData(States.PRELOAD, false)]
    [InlineData(States.NORMAL, true)]
    public void Whoever_leaves_before_there_is_anything_to_lose_is_not_asked(States state, bool isAsked)
    {
        var hasEnded = false;
        (Main.QuitHandler, GameState.CurrentState) = (() => hasEnded = true, state);
        new LocalHost(new Uri("http://127.0.0.1/")).Call("exitGame");
        (Main.QuitHandler, GameState.CurrentState) = (null, States.INIT);

        Assert.Equal((isAsked, !isAsked), (Screens.IsVisible("UI-Alert"), hasEnded));
    }

    [Fact]
    public void Items_for_diamonds_need_a_second_tap()
    {
        Alert.ShowExt("Buy what is missing?", "", 12, [1, 2, 3], [4, 5, 6], e => answers.Add($"{e.detail}"), null);
        Frames(30);
        var grid = Box.Child("Window/Alert3/GridGroup")!;
        // The labels come from the second list; the first does not appear in them.
        Assert.Equal(["4", "5", "6"], grid.GetAllInChildren<Text>().Select(static text => text.Content));
        Assert.Equal("12", Text("Window/Alert3/Button-QueRen/Image/Text"));

        Answer("Window/Alert3/Button-QueRen");
        Assert.Empty(answers);
        Answer("Window/Alert3/Button-QueRen");
        Assert.Equal(["Yes"], answers);
    }

    private string Text(string path) => Box.Child(path)!.Get<Text>()!.Content;

    /// <summary>
    /// Takes a path below the box, except for CloseBtn, which is pressed at a fixed point near the
    /// corner of the screen.
    /// </summary>
    private void Answer(string path)
    {
        if (path == "CloseBtn")
        {
            // Its middle lies behind the box.
            Pointers.Press(0, new(20, 20));
            Pointers.Release(0, new(20, 20));
        }
        else
        {
            Tap(Box.Child(path)!);
        }
    }
}
