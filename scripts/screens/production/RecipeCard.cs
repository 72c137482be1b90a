using System.Globalization;

namespace BrixGame;

/// <summary>Something that a workshop can make, and how many of it the player has.</summary>
public sealed class RecipeCard : GameUIComponent
{
    private GameImage? icon;
    private GameUIComponent? picked, closed;
    private GameLabel? count, level;
    private Action<ConfManufacture>? pick;
    private ConfManufacture? recipe;

    public void Show(ConfManufacture row, Action<ConfManufacture> onPick)
    {
        (recipe, pick) = (row, onPick);
        var product = ConfItem.Get(row.CompoundSn)!;
        var isClosed = IsClosed(product);
        icon?.Sprite = product.Icon;
        icon?.SetGray(isClosed);
        closed?.Visible = isClosed;
        level?.Text = LocaleMod.GetString("BuildLevel", product.openLevel);
        count?.Visible = !isClosed;
    }

    /// <summary>Shows whether it is chosen, and how many there are now.</summary>
    public void Refresh(ConfManufacture chosen)
    {
        picked?.Visible = chosen == recipe;
        count?.Text = GameUtil.GetItemCount(recipe!.CompoundSn).ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Whether the player has yet to learn how it is made.</summary>
    public static bool IsClosed(ConfItem product) => Events.PlayerInfoEvent.GetPlayerLevel.SafeInvoke() < product.openLevel;

    protected override void OnInit()
    {
        base.OnInit();
        icon = Make<GameImage>("Icon");
        count = Make<GameLabel>("Count");
        picked = Make<GameUIComponent>("Picked");
        closed = Make<GameUIComponent>("Closed");
        level = Make<GameLabel>("Closed:Text");
        AddClickCallBack(_ => pick?.Invoke(recipe!));
    }
}
