/*
 * Shows one letter, marks it as read and offers its gifts. The Collect button only sends the
 * request; when the answer has put an emptied letter into Letters.All, Follow lets the gifts fly
 * and shows the letter again without them.
 */
using msg;
using Stage;

namespace BrixGame;

/// <summary>A letter that is being read, with the gifts that are still in it.</summary>
public sealed class LetterPage : GameUIComponent
{
    private const float FlightPause = 0.2f;

    private GameImage? stamp;
    private GameLabel? headline, text;
    private GameUIContainer? gifts;
    private GameButton? collect;
    private ScrollRect? words;
    private DMail? letter;

    public void Show(DMail shown)
    {
        letter = shown;
        Letters.Read(shown);
        stamp?.Sprite = Letters.StampOf(shown);
        headline?.Text = Letters.HeadlineOf(shown);
        text?.Text = Letters.TextOf(shown);
        words?.VerticalNormalizedPosition = 1;
        collect?.Visible = Letters.HasGifts(shown);
        gifts?.Clear();
        foreach (var gift in Letters.HasGifts(shown) ? shown.ItemList! : [])
            gifts?.AddChild<RewardItem>().UpdateInfo(gift.Id, gift.Num);
    }

    /// <summary>Lets the gifts fly to their places once the server has handed them out.</summary>
    public void Follow()
    {
        // The letter held here still has its gifts, as Letters swaps in the server's copy instead
        // of changing it. After Show(emptied) that is no longer so, and a second call returns
        // here.
        if (letter is null || !Letters.HasGifts(letter) || Letters.All.FirstOrDefault(known => known.Id == letter.Id) is not { Pickup: true } emptied)
            return;

        for (var i = 0; i < gifts!.ChildCount; i++)
        {
            // The gifts start one after another: the third, at index 2, after 0.4 seconds.
            if (gifts.GetChild<RewardItem>(i) is { item: { } item } gift)
                Gains.Fly(gift, item.sn, gift.count, i * FlightPause);
        }

        // Must follow the flights, because Show clears the gifts they start from.
        Show(emptied);
    }

    protected override void OnInit()
    {
        base.OnInit();
        stamp = Make<GameImage>("Stamp");
        headline = Make<GameLabel>("Headline");
        text = Make<GameLabel>("Words:Text");
        words = Make<GameUIComponent>("Words")?.GetComponent<ScrollRect>();
        gifts = Make<GameUIContainer>("Gifts");
        collect = Make<GameButton>("Collect");
        collect?.AddClickCallBack(_ => Server.Send(new CSMailPickupItem { Id = letter!.Id }));
    }
}
