using System.Globalization;
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A seed on the tray, with the number that the player has. Its floating copy counts down as it is sown.</summary>
public class CropSowing : DragItem
{
    private const float LongTapTime = 0.3f;

    private ConfItem? _confItem;
    private GameImage? CountRoot, SowingImage;
    private GameUIComponent? DragRoot;
    private TweenScale? tweenScale;
    private GameLabel? SowingShowCount, Count;

    // Its place on the tray is empty while it is dragged.
    private bool isCarried;

    /// <summary>How many of these the granary holds; -1 before that is known.</summary>
    public int HaveCount { get; private set; } = -1;

    /// <summary>The seed's picture, at which the tutorial points.</summary>
    public GameImage? Picture => SowingImage;

    protected override string DragStr => "Image";

    /// <summary>Shows a crop; its serial number becomes the widget's parameter.</summary>
    public void SetDataInfo(ConfBotany botany, ConfItem item)
    {
        _confItem = item;
        Parameter = botany.sn;
        SowingImage!.Sprite = item.Icon;
        UpdateDataInfo();
    }

    /// <summary>Counts the seeds in the granary again.</summary>
    public void UpdateDataInfo()
    {
        if (_confItem is null)
            return;
        HaveCount = Events.Depot.GetItemCountBySnFromGranary.SafeInvoke(_confItem.sn);
        Count!.Text = Number(Math.Max(HaveCount, 0));
        SowingImage!.SetGray(HaveCount < 1);
    }

    public override void OnDragEndShow()
    {
        if (HaveCount <= 0 && !isCarried)
            return;
        isCarried = false;
        CountRoot!.Visible = true;
        SowingImage!.Visible = true;
        UpdateDataInfo();
    }

    public override void InDragShow()
    {
        CountRoot!.Visible = false;
        DragRoot!.Visible = true;
        if (tweenScale is null)
            return;
        tweenScale.ResetToBeginning();
        tweenScale.PlayForward();
    }

    public override void InDragShowEnd()
    {
        CountRoot!.Visible = true;
        DragRoot!.Visible = false;
    }

    public override void CopyFrom(DragItem? item)
    {
        if (item is not CropSowing seed)
            return;
        SowingImage!.SetGray(false);
        SowingImage.Sprite = seed.SowingImage!.Sprite;
        ShowCarried(seed.HaveCount);
    }

    public override void UpdateOperOnce() => ShowCarried(Math.Max(HaveCount - 1, 0));

    protected override void OnInit()
    {
        base.OnInit();
        CountRoot = Make<GameImage>("Image:TextRoot");
        Count = Make<GameLabel>("Image:TextRoot:Text");
        SowingImage = Make<GameImage>("Image:zhongzhiwu");
        DragRoot = Make<GameUIComponent>("SowingShow");
        SowingShowCount = Make<GameLabel>("SowingShow:Text");
        tweenScale = DragRoot?.GetComponent<TweenScale>();
        DragRoot?.Visible = false;

        var gameButton = Make<GameButton>("Image");
        gameButton?.LongClickTime = LongTapTime;
        gameButton?.AddLongClickCallBack(longClicTapStart, longClicTapEnd, isRegiestDrag: true);
    }

    protected override void OnDragStart(SceneObject go, PointerEvent e)
    {
        if (HaveCount < 1)
            return;
        base.OnDragStart(go, e);
        if (IsValidDarg())
            return;
        isCarried = true;
        CountRoot!.Visible = false;
        SowingImage!.Visible = false;
    }

    protected override void OnDragEnd(SceneObject go, Vector2 delta)
    {
        // The last seed may have been sown by this very drag.
        if (HaveCount > 0 || isCarried)
            base.OnDragEnd(go, delta);
    }

    private static string Number(int count) => count.ToString(CultureInfo.InvariantCulture);

    private void ShowCarried(int count)
    {
        HaveCount = count;
        SowingShowCount!.Text = Number(count);
    }

    private void longClicTapStart()
    {
        if (LogicHandler is not { Canvas.Camera: { } camera } || _confItem is null)
            return;
        var screen = camera.WorldToScreen(Position);
        Events.UITips.ShowItemTips.SafeInvoke(new Vector2(screen.X, screen.Y) / UiKitUtils.GetCanvasScalerValue(LogicHandler.CanvasScaler), _confItem);
    }

    private void longClicTapEnd() => Events.UITips.HideItemTips.SafeInvoke();
}
