/*
 * Draws one customer of the order board, either as an offer with its pay or as a clock until he
 * comes. Show sets all parts; after that the screen calls Count each frame, and fills itself anew
 * when a note answers true. A tap hands the customer to the callback that Show was given.
 */
using System.Globalization;
using Stage;

namespace BrixGame;

/// <summary>A note on the board: what a customer pays, and whether he can have what he wants.</summary>
public sealed class OrderNote : GameUIComponent
{
    private GameUIComponent? picked, offer, ready, clock;
    private GameLabel? coins, stars, wait;
    private Customer? customer;
    private Action<Customer>? pick;
    private int shownSeconds;

    public void Show(Customer shown, bool isPicked, Action<Customer> onPick)
    {
        (customer, pick, shownSeconds) = (shown, onPick, -1);
        picked?.Visible = isPicked;
        offer?.Visible = shown.IsThere;
        ready?.Visible = shown.CanHave;
        clock?.Visible = !shown.IsThere;
        coins?.Text = Write(shown.Coins);
        stars?.Text = Write(shown.Experience);
        // Writes the clock at once: shownSeconds was set to -1, which no wait of zero or more
        // equals.
        Count();
    }

    /// <summary>Moves the clock of a customer who is on his way. Answers whether he has come.</summary>
    public bool Count()
    {
        // Only a note drawn as waiting can report an arrival. The next Show hides the clock, so
        // the answer does not stay true on every later frame.
        if (customer is null || clock is not { Visible: true })
            return false;

        // Rounded up, so 4.2 seconds read as 5, and 0 appears only when no time is left.
        var seconds = (int)MathF.Ceiling(customer.Wait);
        if (seconds != shownSeconds)
            wait?.Text = Clock.Write(shownSeconds = seconds);
        return customer.IsThere;
    }

    protected override void OnInit()
    {
        base.OnInit();
        picked = Make<GameUIComponent>("Picked");
        offer = Make<GameUIComponent>("Offer");
        coins = Make<GameLabel>("Offer:Coins:Text");
        stars = Make<GameLabel>("Offer:Stars:Text");
        ready = Make<GameUIComponent>("Ready");
        clock = Make<GameUIComponent>("Wait");
        wait = Make<GameLabel>("Wait:Text");
        AddClickCallBack(Pick);
    }

    private static string Write(int number) => number.ToString(CultureInfo.InvariantCulture);

    private void Pick(SceneObject sender) => pick?.Invoke(customer!);
}
