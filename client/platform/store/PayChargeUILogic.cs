/*
 * Runs the store window: it sorts the configured products into two lists and fills the container
 * with cells for the chosen tab. OnShow loads the lists first and then picks the tab through
 * SetChangePanel, which clicks on the tabs use as well. A click on a cell's buy button comes back
 * to OnActBuy, which raises GamePay.OnActPurchaseInfo. Opening and closing are reported as the
 * begin and end of one step.
 */
using BrixGame.Events;
using Stage;

namespace BrixGame;

/// <summary>The store, with a tab for diamonds and one for coins. It only tells what the player wants: the scripts start the payment.</summary>
[UILogicHandler("UI-ChongZhi")]
public sealed class PayChargeUILogic : UILogicBase
{
    private GameButton? btnGold, btndiamond;
    private GameImage? imgGoldClick, imgDiamondClick;
    private GameUIContainer? container;
    /// <summary>
    /// Starts at 0, which is no tab, so the first SetChangePanel gets past its comparison and
    /// builds the cells.
    /// </summary>
    private PAY_CHARGE_PANEL_TYPE curPanelType;
    private List<ConfPayCharge> listGoldPayCharge = [], listDiamondPayCharge = [];

    public override void OnInit()
    {
        base.OnInit();
        SetShadeID("Button");
        SetCloseBtnID("chongzhi:Image:Top:closeBtn");
        btnGold = Make<GameButton>("chongzhi:Image:Label:HorizontalGroup:Template:Image");
        btndiamond = Make<GameButton>("chongzhi:Image:Label:HorizontalGroup:Template01:Image");
        imgGoldClick = Make<GameImage>("chongzhi:Image:Label:HorizontalGroup:Template:Image:BackGround:Click");
        imgDiamondClick = Make<GameImage>("chongzhi:Image:Label:HorizontalGroup:Template01:Image:BackGround:Click");
        container = Make<GameUIContainer>("chongzhi:Image:Center:Mask:VerticalLayoutGroup");
        btnGold?.AddClickCallBack(OnClickTab);
        btndiamond?.AddClickCallBack(OnClickTab);
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        // The lists must be filled before a tab is chosen, because SetChangePanel hands one of
        // them to the container.
        initPay();
        // A param that is null or of another type opens the diamonds.
        SetChangePanel(param as PAY_CHARGE_PANEL_TYPE? ?? PAY_CHARGE_PANEL_TYPE.Diamond);
        PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.OPEN_GAME_PAY_UI, PMLQ_DETAIL.begin, "");
    }

    public override void OnHide()
    {
        base.OnHide();
        PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.OPEN_GAME_PAY_UI, PMLQ_DETAIL.end, "");
    }

    private static List<ConfPayCharge> ProductsOf(PAY_CHARGE_PANEL_TYPE tab) => [.. ConfPayCharge.array.Where(product => product.buytype == (int)tab)];

    private static void OnActBuy(ConfPayCharge product) => GamePay.OnActPurchaseInfo.SafeInvoke(product);

    private void initPay() => (listGoldPayCharge, listDiamondPayCharge) = (ProductsOf(PAY_CHARGE_PANEL_TYPE.Gold), ProductsOf(PAY_CHARGE_PANEL_TYPE.Diamond));

    private void OnClickTab(SceneObject clicked)
    {
        // Both tabs share this handler, so the clicked scene object tells them apart; any other
        // object is ignored.
        if (clicked == btnGold?.sceneObject)
            SetChangePanel(PAY_CHARGE_PANEL_TYPE.Gold);
        else if (clicked == btndiamond?.sceneObject)
            SetChangePanel(PAY_CHARGE_PANEL_TYPE.Diamond);
    }

    private void SetChangePanel(PAY_CHARGE_PANEL_TYPE tab)
    {
        // Choosing the present tab again keeps its cells instead of rebuilding them.
        if (tab == curPanelType)
            return;

        curPanelType = tab;
        imgGoldClick?.Visible = tab == PAY_CHARGE_PANEL_TYPE.Gold;
        imgDiamondClick?.Visible = tab == PAY_CHARGE_PANEL_TYPE.Diamond;
        // A value that is neither tab gives an empty list, which leaves the container cleared and
        // both marks hidden.
        UpdateInfo(tab switch
        {
            PAY_CHARGE_PANEL_TYPE.Diamond => listDiamondPayCharge,
            PAY_CHARGE_PANEL_TYPE.Gold => listGoldPayCharge,
            _ => [],
        });
    }

    private void UpdateInfo(List<ConfPayCharge> products)
    {
        container!.Clear();
        foreach (var product in products)
        {
            // Setting ConfPayCharge fills the cell at once, so the cell is added to the container
            // first.
            var cell = container.AddChild<PayChargeItemUI>();
            (cell.ConfPayCharge, cell.OnActBuy) = (product, OnActBuy);
        }
    }
}
