using System.Globalization;

namespace BrixGame;

/// <summary>The little sign with a number at a button's corner.</summary>
internal sealed class Badge
{
    private readonly GameImage? imgSign;
    private readonly GameLabel? lbNum;

    public Badge(GameUIComponent owner)
    {
        imgSign = owner.MakeOptional<GameImage>("numkuang");
        lbNum = owner.MakeOptional<GameLabel>("num");
        Show(false, 0);
    }

    /// <summary>-1 when the sign has no number.</summary>
    public int Number => lbNum is null ? -1 : int.Parse(lbNum.Text ?? "", CultureInfo.InvariantCulture);

    public void Show(bool show, int num)
    {
        imgSign?.Visible = show;
        lbNum?.Visible = num > 0;
        lbNum?.Text = num.ToString(CultureInfo.InvariantCulture);
    }
}
