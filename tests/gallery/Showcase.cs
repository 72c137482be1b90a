/*
 * Presents three pages that a bar of buttons switches on and off: lists far longer than their
 * views, models and particles inside screens, and backdrops with transitions. Open sets up the
 * stage and loads shared pieces, then registers each page class under the very name that Tabs
 * later builds from its button. The pages wire their controls in OnInit. ModelsPage also draws on
 * the shared UIModelManager and must keep its count balanced, while LooksPage works on its line at
 * every update.
 */
using System.Numerics;
using BrixGame;
using Stage;
using Tests.Playing;
using static Tests.Gallery.GalleryContent;

namespace Tests.Gallery;

/// <summary>The gallery's pages of long lists, of models and particles in screens, and of backdrops and transitions.</summary>
internal sealed class Showcase : ITestScene
{
    public void Open(GameLoop loop)
    {
        var resources = ScreenStage.Open("showcase", "shader", "effects", "people", "pictures", "ui-shengqi", "../tests/gallery/content", "../tests/gallery/showcase");
        // With this delay, content can arrive after OnInit has returned, so the pages set handlers
        // and settings before they start a load.
        resources.Delay = static () => 2;
        // The result is dropped: the call only makes sure that the shader is loaded, as Load
        // returns when the request is done.
        Load<Shader>("blend.shader");
        Answer.Tick = Load<Sprite>("check.png");
        // Disabled, so that it draws nothing by itself.
        new SceneObject("UI_ModelCamera").Add<Camera>().Enabled = false;
        // As the game's own camera does.
        Camera.Main!.CullingMask |= 1 << LayerDef.Player;

        UILogicFact.RegUILogic("Showcase-Tabs", typeof(Tabs));
        UILogicFact.RegUILogic("Showcase-Lists", typeof(ListsPage));
        UILogicFact.RegUILogic("Showcase-Models", typeof(ModelsPage));
        UILogicFact.RegUILogic("Showcase-Looks", typeof(LooksPage));
        BrixGame.Functions.UI.ShowUI("Showcase-Tabs");
    }

    private sealed class Tabs : UILogicBase
    {
        public override void OnInit()
        {
            // Each pass has its own page variable, so every handler keeps its own name: "Lists"
            // switches "Showcase-Lists".
            foreach (var page in (string[])["Lists", "Models", "Looks"])
                Make<GameButton>(page)!.AddClickCallBack(_ => Switch("Showcase-" + page));
        }

        /// <summary>
        /// Toggles one page and leaves the others as they are, so several can be open together.
        /// </summary>
        private static void Switch(string page)
        {
            if (FrameMgr.Instance.IsVisible(page))
                BrixGame.Functions.UI.HideUI(page);
            else
                BrixGame.Functions.UI.ShowUI(page);
        }
    }

    private sealed class ListsPage : UILogicBase
    {
        private const int Count = 10_000;

        private static readonly string[] goods = ["item-wheat.png", "item-corn.png", "item-egg.png", "item-milk.png", "item-bread.png", "item-nail.png", "item-plank.png"];

        public override void OnInit()
        {
            var cells = Make<GameScrollView>("Cells:View")!;
            // The subtraction here and the addition in Letter.OnShow cancel out: cell 5 passes 4,
            // and shows "5" with the first news again.
            cells.SetCyclorectView(static (cell, number) => cell.OnShow(number - 1));
            cells.SetCreateComponent<Letter>();
            cells.LEnsureSize(Count);

            var grid = Make<GameScrollView>("Grid:View")!;
            grid.SetCyclorectView();
            // The number is used as it comes: 10 % 7 = 3 picks the milk.
            grid.LEnsureSize(Count, static (cell, number) =>
            {
                cell.GetComponent<LazyLoadImage>()!.SpriteName = goods[number % goods.Length];
                cell.GetComponent<Text>()!.Content = $"{number}";
            });

            var items = Fill<ReuseScrollRect>("Items");
            Make<GameButton>("Items:Last")!.AddClickCallBack(_ => items.MoveToBottom());
            Fill<ReuseReverseScrollRect>("Chat");
        }

        /// <summary>
        /// Sets up a reusing list below the section's "View", which must hold a layout group, a
        /// scroll rectangle and "Content/Template". The child type and Init come before the total,
        /// since the list needs both to make its entries. "Items" gets 500 entries, any other
        /// section 10,000.
        /// </summary>
        private T Fill<T>(string section) where T : ReuseScrollList, new()
        {
            var view = RootSceneObject.Child(section + "/View")!;
            var list = view.GetOrAdd<T>();
            list.ChildType = typeof(Letter);
            list.Init(view.GetInChildren<VerticalLayoutGroup>()!, view.Get<ScrollRect>()!, view.Child("Content/Template")!);
            list.SetTotalCount(section == "Items" ? 500 : Count, forceRefresh: false);
            return list;
        }
    }

    /// <summary>
    /// Inside Showcase this name hides the Letter of the namespace, so the lists here use this
    /// class.
    /// </summary>
    private sealed class Letter : ReuseScrollObject
    {
        private static readonly string[] news =
        [
            "Good morning!",
            "The wheat is ripe. Who comes to help?",
            "Moo.",
            "My ship is back from the islands, with more nails than I can ever use.",
        ];

        public override void OnShow(object? param)
        {
            // Anything but an int leaves the text as it was. The index counts from zero and the
            // heading from one: 5 gives "6" and the second news.
            if (param is int index)
                GetComponent<Text>()!.Content = $"<b>{index + 1}</b>  {news[index % news.Length]}";
        }
    }

    private sealed class ModelsPage : UILogicBase
    {
        private GameUIModel? pig;
        private SceneObject? hen;

        public override void OnInit()
        {
            pig = Make<GameUIModel>("Order:Model")!;
            (pig.TemplateName, pig.Scale, pig.LocalRotation) = ("showcase-pig", new Vector3(210), new Vector3(0, 140, 0));
            // Attached before Load, so that the end of loading cannot be missed.
            pig.OnActOnLoadResEnd += static model => model.PlayAni("walk", WrapMode.Loop, crossFade: false);
            pig.Load();
            Effect("Order:Stars", "showcase-stars", 1005).UnTimeScale();
            Effect("Mask:Hollow:Confetti", "e_up_02", 1005).AddMask();

            // The avatars get no Load call, unlike the pig. Their template name therefore comes
            // last, when scale, rotation and animation are already set for the figure that
            // arrives.
            var turned = Make<GameActorAvatar>("Actors:Turned:Feet")!;
            turned.Scale = new Vector3(135);
            turned.SetRotation(180, 0);
            turned.SetLoadEndPlayAni("Stand");
            turned.SetDragRotation(true);
            turned.TemplateName = "person";

            var portrait = Make<CameraActorAvatar>("Actors:PortraitWell:Portrait")!;
            portrait.Scale = new Vector3(1.1f);
            portrait.PlayAnimation("Run");
            portrait.TemplateName = "person";

            var models = UIModelManager.GetInstance();
            models.SetOrthographic(true);
            Make<GameTexture>("Actors:SharedWell:Shared")!.Texture = models.GetRenderTexture();
            // The hen is created apart from the window's own objects and shown through the
            // manager's texture, so this page keeps it in a field to destroy it later.
            hen = Load<Model>("hen.model").Create();
            models.AddObject(hen, new Vector3(0, -1.3f, 2.5f));
            (hen.Transform.LocalScale, hen.Transform.LocalEuler) = (new Vector3(2.4f), new Vector3(0, 140, 0));
        }

        public override void OnShow(object? param)
        {
            base.OnShow(param);
            // Paired with the subtraction in OnHide: every show must be matched by one hide, or
            // the shared count drifts for all users of the manager.
            UIModelManager.GetInstance().AddAliveCount();
        }

        public override void OnHide()
        {
            base.OnHide();
            UIModelManager.GetInstance().SubtractAliveCount();
        }

        public override void Dispose()
        {
            base.Dispose();
            // The hen is not left to the base class, which was never told of it.
            StageObject.Destroy(hen);
        }

        private GameUIEffect Effect(string id, string template, int order)
        {
            var effect = Make<GameUIEffect>(id)!;
            // Scale and order are given before the template name, so that they are known when the
            // effect arrives.
            effect.SetScale(1, order);
            effect.TemplateName = template;
            return effect;
        }
    }

    private sealed class LooksPage : UILogicBase
    {
        private GameDrawLine line = null!;
        private SceneObject heart = null!;

        public override void OnInit()
        {
            // Asks for the per-frame Update that keeps the line drawn.
            NeedUpdateByFrame = true;
            foreach (var name in (string[])["Blur", "Soft", "Dark"])
            {
                var panel = Make<GameUICompoentExpand>($"Showcase-Looks:{name}Panel")!;
                // Only "Soft" hides the cards behind its panel. Closing any panel passes false,
                // which brings them back.
                Make<GameButton>($"Ways:{name}")!.AddClickCallBack(_ => Show(panel, true, hidesCards: name == "Soft"));
                panel.Make<GameButton>("Close")!.AddClickCallBack(_ => Show(panel, false, hidesCards: false));
            }

            foreach (var name in (string[])["Wipe", "Hole"])
            {
                var wipe = Make<GameUIComponent>($"Showcase-Looks:{name}Sheet")!;
                // The assignments run from left to right, so the sheet is hidden and then shown.
                // This restarts it even when it is already visible.
                Make<GameButton>($"Ways:{name}")!.AddClickCallBack(_ => (wipe.Visible, wipe.Visible) = (false, true));
            }

            var star = Make<GameUIComponent>("Shapes:Star")!.GetComponent<UnregularButtonWithCollider>()!;
            // A position that cannot be converted counts as the rectangle's origin, (0, 0).
            star.GetLocalPosition = new Func<PointerEvent, Vector2>(e => star.SceneObject.Rect!.TryScreenToLocal(e.Position, e.PressCamera, out var point) ? point : default);
            // The parameter doubles as a mark on the component: if OnInit meets the same star
            // again, no second click handler is added.
            if (star.Parameter is null)
                star.AddClickCallBack(_ => Answer.Show(star));
            star.Parameter = "listened to";

            line = Make<GameDrawLine>("Shapes:Line")!;
            heart = line.sceneObject!.Child("Heart")!;
        }

        public override void Update()
        {
            line.SetDrawLine(5, heart, -70, -70);
            var image = line.sceneObject!.Child("img")!;
            image.Get<Image>()!.Color = new Color(0.87f, 0.47f, 0.28f);
            // Moved only when it is not yet first, which spares a reordering in every frame.
            if (image.Transform.SiblingIndex > 0)
                image.Transform.MoveFirst();
        }

        private void Show(GameUIComponent panel, bool show, bool hidesCards)
        {
            RootSceneObject.Child("Cards")!.SetActive(!hidesCards);
            panel.Visible = show;
        }
    }
}
