/*
 * Fills one gallery page with the game's widgets, each bound by id to a node of the page, and puts
 * them into their various states. Open first sets the asset hooks, the tick and the page, because
 * the Set methods need them when they make widgets through Make. User actions are mostly answered
 * through Reply, which shows the tick on the widget. Modules stands on its own scene object and
 * drives the timers, the logic and the running countdowns from frame to frame.
 */
using BrixGame;
using Stage;
using Tests.Playing;
using static Tests.Gallery.GalleryContent;

namespace Tests.Gallery;

/// <summary>Every widget of the game in every state, on one page to scroll through. Each answers with a tick when it has done what it does.</summary>
internal sealed class Widgets : ITestScene
{
    private readonly UILogicBase logic = new();
    private SceneObject page = null!;

    public void Open(GameLoop loop)
    {
        GalleryContent.Open("widgets", "builtin/shader", "ui", "ui_atlas_common01", "../tests/gallery/content", "../tests/gallery/widgets");
        // The answer is queued on the next-frame event instead of being given inside the call, so
        // a widget has to cope with an asset that arrives after it asked.
        BrixGUITools.GetAssetAction = static (name, answer, _) => BrixGame.Events.Common.NextFrameExecute += () => answer(name, Fetch(name));
        BrixGUITools.ReleaseAssetAction = static (_, _) => { };
        // Logic is assigned straight after Add, because OnUpdate uses it without a null check.
        new SceneObject("Modules").Add<Modules>().Logic = logic;

        Answer.Tick = Load<Sprite>("check.png");
        page = Show("widgets").Child("Page")!;
        SetButtons();
        SetChecks();
        SetPictures();
        SetTimes();
        SetTexts();
        SetInputs();
        SetLists();
    }

    /// <summary>An asset as the game's resources hand it out: a template as an instance.</summary>
    private static StageObject? Fetch(string name)
    {
        // A name that no open bundle holds gives null here and never reaches Load.
        if (!Assets.OpenBundles.Any(bundle => bundle.Contains(name)))
            return null;
        // The "is var" pattern matches even null and merely names the loaded value. A template
        // gives a new instance per call, while anything else is handed out as Load returned it.
        return Load<StageObject>(name) is var asset && asset is Template template ? template.Create() : asset;
    }

    private static void Reply(GameUIComponent widget) => Answer.Show(widget.Widget!);

    /// <summary>
    /// Ids are paths with colons that start at "Page". A missing node fails here with its id, not
    /// later as a null widget.
    /// </summary>
    private T Make<T>(string id) where T : GameUIComponent, new() =>
        GameUIComponent.Make<T>(id, page, logic, null) ?? throw new InvalidOperationException($"There is no widget {id}");

    private void SetButtons()
    {
        foreach (var name in (string[])["Plain", "Offset", "Turn"])
            Listen(Make<GameButton>($"Page:Buttons:{name}"));
        Listen(Make<GameButton>("Page:Buttons:Closed")).ShowEnable = false;
        Listen(Make<GameButton>("Page:Buttons:Grey")).SetGray(true);
        Listen(Make<GameButton>("Page:Buttons:Flash")).SetFluxay(true);

        var sign = Make<GameIndicateButton>("Page:Buttons:Sign");
        sign.ShowSign(true, 12);
        sign.AddClickCallBack(_ => sign.ShowSign(false, 0));

        var note = Make<GameLabel>("Page:Buttons:Note");
        var confirm = Make<GameButtonConfirm>("Page:Buttons:Confirm");
        confirm.ClickTipStr = "Tap again to pay";
        Listen(confirm);
        // These hooks are static and are assigned rather than added to, so the note of the page
        // opened last receives the tips.
        BrixGuiExtensions.GameShowMesageTips = new Action<string>(tip => note.Text = tip);
        BrixGuiExtensions.GameHideMesageTips = new Action(() => note.Text = "Thank you!");

        var held = Make<GameButton>("Page:Buttons:Long");
        held.SetClickLongTime(0.4f);
        held.AddLongClickCallBack(() => held.Text = "Let go", () => Reply(held));

        var press = Make<GamePressButton>("Page:Buttons:Press");
        // The callback captures this counter, so the number goes on from one press to the next. It
        // is raised before it is shown, so the first call writes 1.
        var count = 0;
        press.AddCallback(_ => press.Text = $"{++count}", 0.1f);
        press.OnShow(null);

        var window = Make<GameUIComponent>("Page:Buttons:Window");
        var panel = Make<GameButton>("Page:Buttons:Panel");
        // The assignment inside the condition flips the window and yields its new state, so the
        // caption names what the next tap will do: a window that has just appeared gives "Hide".
        panel.AddClickCallBack(_ => panel.Text = (window.Visible = !window.CachedVisible) ? "Hide" : "Show");

        // Returns the button it was given, so that the caller can set its state in the same
        // expression.
        static GameButton Listen(GameButton button)
        {
            button.AddClickCallBack(_ => Reply(button));
            return button;
        }
    }

    private void SetChecks()
    {
        var plain = Make<GameCheckBox>("Page:Checks:Plain");
        plain.Checked = true;
        var special = Make<GameSpecialCheckBox>("Page:Checks:Special");
        special.Checked = false;
        var sign = Make<GameIndicateCheckBox>("Page:Checks:Sign");
        sign.ShowSign(true, 3);
        Make<GameCheckBox>("Page:Checks:Off").Enabled = false;
        // The callbacks are added after the starting states, so that setting those brings no tick.
        // The disabled box is not in this list and gets no callback.
        foreach (var box in (GameCheckBox[])[plain, Make<GameToggleButton>("Page:Checks:Toggle"), sign, special])
            box.AddChangeCallBack(on =>
            {
                // The handler itself stores the state that was reported to it, before the tick is
                // shown.
                box.Checked = on;
                Reply(box);
            });
    }

    private void SetPictures()
    {
        Make<GameImage>("Page:Pictures:Row:Gray:Picture").SetGray(true);
        Make<GameImage>("Page:Pictures:Row:Shadow:Picture").SetShadow(true);
        Make<GameImage>("Page:Pictures:Row:Flash:Picture").SetFluxay(true);
        Make<GameImage>("Page:Pictures:Row:Filled:Picture").FillAmmount = 0.7f;
        Make<GameImage>("Page:Pictures:Row:Missing:Picture").Sprite = "no-such-picture.png";
        Make<GameTexture>("Page:Pictures:Row:Whole:Picture").TextureName = "postcard.png";
        // Both loop variables are new in each round, so every picture's click keeps its own value:
        // true for "Burn", false for "Vanish".
        foreach (var (name, burns) in new[] { ("Burn", true), ("Vanish", false) })
        {
            var picture = Make<GameImage>($"Page:Pictures:Row:{name}:Picture");
            picture.AddClickCallBack(_ => picture.SetDisappear(burns));
        }
    }

    private void SetTimes()
    {
        // One line holds a key and its text, parted by the tab. They are added before the
        // countdowns below are made and started.
        LocaleMod.AddLanguageResource("Tian\t d \nXiaoShi\t h \nFen\t min \nMiao\t s", '\t');
        var forms = Make<GameUIContainer>("Page:Times:Forms");
        // Each entry gets a new label and changes one thing about it. The first changes nothing
        // and serves for comparison.
        foreach (var prepare in new Action<GameCountDown>[]
        {
            static _ => { },
            static label => label.IsZeroNoShow = true,
            static label => label.IsDayShow = true,
            static label => label.IsHourNoShow = true,
            static label => label.showFarmat = "{0} h {1} min {2} s",
            static label => (label.IsAddMode, label.countDownSecond) = (true, 0),
        })
        {
            var label = forms.AddChild<GameCountDown>();
            // 90125 seconds are 1 day, 1 hour, 2 minutes and 5 seconds, so no unit is zero at the
            // start.
            label.countDownSecond = 24 * 3600 + 3725;
            // Runs after the common start value, so that the last entry can replace it with 0, and
            // before StartRun, so that the label starts with its settings in place.
            prepare(label);
            label.StartRun();
        }

        var last = forms.AddChild<GameCountDown>();
        last.countDownSecond = 5;
        last.SetEndCallBack(() => last.Text = "Time is up!");
        last.StartRun();
    }

    private void SetTexts()
    {
        var letter = Make<GameUIComponent>("Page:Texts:Letter").GetComponent<AdvancedText>()!;
        letter.text = "Sell 12 :carrot and 6 :egg for 90 :coin. 亲爱的邻居, <url info=fair>come to the autumn fair at the harbour before the leaves fall</url>!";
        // The letter is the text component and not a widget, so it goes to Answer directly instead
        // of through Reply.
        letter.HrefClickEvent = _ => Answer.Show(letter);

        // The countdown is handed its own text component before it starts. 125 seconds are 2
        // minutes and 5 seconds.
        var digits = Make<GameAdvancedCountDown>("Page:Texts:Digits");
        (digits.AdvancedText, digits.countDownSecond) = (digits.GetComponent<AdvancedText>(), 125);
        digits.StartRun();
    }

    private void SetInputs()
    {
        var name = Make<GameInputField>("Page:Inputs:Name");
        name.AddChangeCallBack(_ => Reply(name));
        var crop = Make<GameDropDown>("Page:Inputs:Crop");
        crop.AddChangeCallBack(_ => Reply(crop));
        var bar = Make<GameProgressBar>("Page:Inputs:Bar");
        // Added before the first value is set, so that a change event raised by 0.35 already
        // writes 35 percent on the bar.
        bar.OnValueChanged += value => bar.ValueStr = $"{value:P0}";
        bar.Value = 0.35f;

        var drawer = Make<GamePanelExpander>("Page:Inputs:Way:Drawer");
        drawer.Direction = PanelExpandDirection.Right;
        Make<GameButton>("Page:Inputs:Slide").AddClickCallBack(_ =>
        {
            drawer.Toggle();
            // Child takes a path with slashes that starts below the page, unlike the colon ids of
            // Make.
            TweenSlider.Begin(page.Child("Inputs/Levels")!.Get<Slider>()!, 1.2f, 0, 0.3f, 2.6f).NeedCarry = true;
            TweenText.Begin(page.Child("Inputs/Coins")!.Get<Text>()!, 1.2f, 0, 0, 1250).easeType = EaseType.easeOutCubic;
        });
    }

    private void SetLists()
    {
        string[] pictures = ["carrot.png", "egg.png", "coin.png", "wheat.png"];
        var tile = Make<GameTile>("Page:Lists:Tile");
        Make<GameButton>("Page:Lists:More").AddClickCallBack(_ => Resize(tile.ChildCount + 2));
        // Stops at 0: with one tile left, 1 - 2 would be -1.
        Make<GameButton>("Page:Lists:Less").AddClickCallBack(_ => Resize(Math.Max(0, tile.ChildCount - 2)));
        Resize(3);

        void Resize(int count)
        {
            // The tiles have to exist before the loop reads them. The loop then sets kept and new
            // ones alike, and the pictures repeat after four: index 4 shows the carrot again with
            // number 5.
            tile.EnsureSize<Crop>(count);
            for (var i = 0; i < count; i++)
                tile.GetChild<Crop>(i)!.Set(pictures[i % pictures.Length], i + 1);
        }
    }

    private sealed class Crop : GameTileItem
    {
        private GameImage icon = null!;

        /// <summary>
        /// Needs the icon that OnInit finds, so it may be called only once the tile has been
        /// initialised.
        /// </summary>
        public void Set(string picture, int number) => (icon.Sprite, Text) = (picture, $"{number}");

        protected override void OnInit()
        {
            base.OnInit();
            icon = Make<GameImage>("Icon")!;
        }
    }

    /// <summary>What the game ticks for the widgets.</summary>
    private sealed class Modules : Behaviour
    {
        /// <summary>
        /// Countdowns join and leave this list through the two static events, and also leave it
        /// when their update answers true.
        /// </summary>
        private readonly List<ICountDown> running = [];

        public UILogicBase Logic { get; set; } = null!;

        protected internal override void OnCreate()
        {
            GameCountDown.AddToUpdateList += widget => running.Add((ICountDown)widget);
            GameCountDown.DeleteToUpdateList += widget => running.Remove((ICountDown)widget);
        }

        protected internal override void OnUpdate()
        {
            NextFrameQueue.Run();
            TimerMod.Instance.Update();
            Logic.Update();
            // Each countdown is given the time of the frame, and those that answer true are
            // dropped in the same pass.
            running.RemoveAll(static widget => widget.ChangeUpdate(Time.Delta));
        }
    }
}
