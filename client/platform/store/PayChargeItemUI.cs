/*
 * Fills a store cell from a product's configuration row and passes clicks on its buy button to
 * OnActBuy. OnInit finds the widgets by path, and setting ConfPayCharge writes the row into them.
 * The widgets have to exist by then, since values for missing ones are dropped silently.
 */
using Stage;

namespace BrixGame;

/// <summary>A product of the store.</summary>
public sealed class PayChargeItemUI : GameUIComponent
{
    private const int More = 10601;

    public Action<ConfPayCharge>? OnActBuy;

    private GameImage? imgIcon, imgIconSmall;
    private GameLabel? lbName, lbNum, lbPrice, lbDiscount;
    private GameButton? btnBuy;
    private GameUIComponent? uiDiscount;
    private ConfPayCharge? conf;

    public ConfPayCharge? ConfPayCharge
    {
        get => conf;
        set
        {
            conf = value;
            updateInfo();
        }
    }

    protected override void OnInit()
    {
        base.OnInit();
        imgIcon = Make<GameImage>("Image:BackGround:Icon");
        lbName = Make<GameLabel>("Image:BackGround:Title");
        imgIconSmall = Make<GameImage>("Image:BackGround:Gold:Image");
        lbNum = Make<GameLabel>("Image:BackGround:Gold:Num");
        btnBuy = Make<GameButton>("Image:BackGround:buyBtn");
        lbPrice = Make<GameLabel>("Image:BackGround:buyBtn:Text");
        uiDiscount = Make<GameUIComponent>("Image:BackGround:Discount");
        lbDiscount = Make<GameLabel>("Image:BackGround:Discount:Text");
        btnBuy?.AddClickCallBack(onClickBuy);
    }

    private void updateInfo()
    {
        // Null leaves the former product's texts on the cell, but onClickBuy then does nothing.
        if (conf is null)
            return;

        imgIcon?.Sprite = conf.itemIcon;
        lbName?.Text = conf.name;
        lbNum?.Text = conf.gold.Written();
        // Any kind other than Gold gets the diamond picture.
        imgIconSmall?.Sprite = conf.buytype == (int)PAY_CHARGE_PANEL_TYPE.Gold ? "huobi-jinbi.png" : "huobi-zuanshi.png";
        lbDiscount?.Text = $"{conf.discount.Written()}%{ConfStr.Get(More)?.strContent}";
        // The text above is written even for a discount of 0; hiding its parent keeps "0%" off the
        // screen.
        uiDiscount?.Visible = conf.discount > 0;
        // A currency with the symbol "$" and a price of 6 give "$ 6"; without a currency row the
        // bare number is shown.
        lbPrice?.Text = ConfPayCurrency.Get(conf.currencyType) is { } currency ? $"{currency.symbol} {conf.rmb.Written()}" : conf.rmb.Written();
    }

    private void onClickBuy(SceneObject clicked)
    {
        if (conf is not null)
            OnActBuy?.Invoke(conf);
    }
}
