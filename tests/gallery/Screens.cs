/*
 * Lets a player open the game's common screens with buttons, over a small farm with badges on
 * three of its figures. Open prepares the stage and the game's tables first, registers the two
 * window classes under the names that ShowUI is given, and shows the head panel before any badge
 * is sent to it through ManageHeadUI. Farm ties each button to one action, and LetterWindow fills
 * a text whose link closes the window.
 */
using System.Numerics;
using BrixGame;
using Stage;
using Tests.Playing;
using Tests.Tables;
using static Tests.Gallery.GalleryContent;

namespace Tests.Gallery;

/// <summary>The game's common screens, opened by buttons over a corner of a farm.</summary>
internal sealed class Screens : ITestScene
{
    public void Open(GameLoop loop)
    {
        var resources = ScreenStage.Open("screens", "ui-commonoper", "ui-animation-cloud", "pictures", "../tests/gallery/screens");
        GameData.Load();
        // The stage copies only the shader folder of "builtin", so this template is read straight
        // from the content and added under the name that ShowUI asks for.
        resources.Add(
            "UI-HeadUIPanel",
            Template.Parse(
                File.ReadAllText(Path.Combine(Builder.BuildOptions.FindContent(), "builtin", "UI-HeadUIPanel.template")),
                "UI-HeadUIPanel"));
        LocaleMod.AddLanguageResource("QuXiao=Cancel\nQueRen=OK", '=');

        // Registration has to come before ShowUI, which knows the window only by this name.
        UILogicFact.RegUILogic("Farm-Demo", typeof(Farm));
        UILogicFact.RegUILogic("Letter-Demo", typeof(LetterWindow));
        BrixGame.Functions.UI.ShowUI("UI-HeadUIPanel");
        BrixGame.Functions.UI.ShowUI("Farm-Demo");
        foreach (var (figure, icon) in new[] { ("cow", "expression-cow.png"), ("windmill", "icon-clock.png"), ("farmer-girl", "icon-heart.png") })
            AddBadge(SceneObject.Find(figure)!, icon);
    }

    /// <summary>
    /// Hangs a badge on an empty object above the figure, so that the badge has a bind point of its
    /// own to follow. The windmill is taller than the others and gets 3.4 instead of 1.7.
    /// </summary>
    private static void AddBadge(SceneObject figure, string icon)
    {
        var top = new SceneObject("top", figure).Transform;
        top.LocalPosition = new Vector3(0, figure.Name == "windmill" ? 3.4f : 1.7f, 0);
        var badge = new GameUIComponent();
        badge.Init(Load<Template>("Badge-Demo").Create());
        badge.sceneObject!.Child("Icon")!.Get<Image>()!.Sprite = Load<Sprite>(icon);
        BrixGame.Functions.UI.ManageHeadUI.SafeInvoke(new HeadUIConfig
        {
            ActorID = figure.Id,
            BindPoint = top,
            TemplateType = typeof(GameUIComponent),
            UiCommpoent = badge,
            UIRect = new Rect(0, 0, 90, 200),
        });
    }

    private sealed class Farm : UILogicBase
    {
        /// <summary>
        /// A lazy query: the items are looked up when "Offer" is pressed, and again at each press.
        /// Numbers without an item give null and match no icon.
        /// </summary>
        private readonly IEnumerable<int> missing = Enumerable.Range(1, 1000).Where(static sn => ConfItem.Get(sn)?.Icon is "item-nail.png" or "item-plank.png" or "item-paint.png");

        public override void OnInit()
        {
            base.OnInit();
            Listen("Question", () => Alert.ShowExt("Shall the ship set sail now? It will be back in two hours.", _ => { }));
            Listen("Notice", () => Alert.Show("The depot is full.", null, hideAlert1: true));
            Listen("Offer", () => Alert.ShowExt("Something is still missing. Buy it?", "", 12, [.. missing], [2, 1, 3], null, null));
            Listen("Picture", () => Alert.Show("A friend has sent you a present. Would you like to open it?", null, iconName: "icon-gift.png"));
            Listen("Letter", () => BrixGame.Functions.UI.ShowUI("Letter-Demo", withbg: true));
            Listen("Clouds", CloseClouds);
            Listen("Reward", SendRewards);
        }

        private static void CloseClouds()
        {
            BrixGame.Functions.UI.ShowUI("Animation-Cloud");
            // The animation is asked for a moment after ShowUI, not in the same call, so that the
            // cloud window can be there to receive it.
            TimerMod.SetTimeout(static () => BrixGame.Events.UICloud.PlayCloudTweenAni.SafeInvoke(true), 0.02f);
        }

        private static void SendRewards()
        {
            for (var i = 0; i < 3; i++)
            {
                // All three rewards share the actor id -1, so the end action has to pass the
                // reward itself to tell which one is let go. Route and end action are set before
                // PlayTween. The rewards differ by index: the second point lies at x = 420, 460
                // and 500, the amounts are 5, 6 and 7, the starts are 0, 0.2 and 0.4, and only the
                // last is extra.
                var reward = new FromBuldindGetThing();
                reward.Init(Load<Template>("Head-FromBuldindGetThing").Create());
                BrixGame.Functions.UI.ManageHeadUI.SafeInvoke(new HeadUIConfig
                {
                    ActorID = -1,
                    TemplateType = typeof(FromBuldindGetThing),
                    UiCommpoent = reward,
                    DontUpdatePos = true,
                    HeadLayer = HeadLayer.Height,
                });
                reward.SetPlayEndAction(() => BrixGame.Functions.UI.FreeHeadUIComponent.SafeInvoke(-1, reward));
                reward.SetShowInfo(
                    [new(330, 560, 0), new(420 + i * 40, 760, 0), new(250, 1000, 0), new(60, 1230, 0)],
                    new ItemFlyConfig("huobi-jinbi.png", 5 + i) { isExtra = i == 2 });
                reward.Visible = true;
                reward.PlayTween(i * 0.2f);
            }
        }

        private void Listen(string button, Action action) => Make<GameButton>($"Buttons:{button}")!.AddClickCallBack(_ => action());
    }

    private sealed class LetterWindow : UILogicBase
    {
        public override void OnInit()
        {
            base.OnInit();
            var text = RootSceneObject.Child("Window/Text")!.Get<AdvancedText>()!;
            // The picture font is in place before the text that names pictures such as :coin is
            // assigned.
            text.ImageFont = Load<Template>("font-pictures").Create(RootSceneObject).Get<ImageFont>();
            text.text = "收获季节到了! Your :coin 450 and :gem:numx:num3 wait in the harbour. <url info=harbour>Go and see what the ship has brought from the islands</url>, or stay and feed the cows.";
            text.HrefClickEvent = _ => CloseFrame();
        }
    }
}
