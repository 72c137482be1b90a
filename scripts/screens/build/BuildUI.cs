/*
 * Shows the building lists as tabs, and the open list in pages of eight cards that are used again
 * for each page. OnInit makes tabs and cards once; Open, Turn and Catalogue.Changed all lead to
 * Fill, which draws from list and page alone. While a card is dragged the sheet is only moved
 * away, and Return brings it back. Handlers added in OnShow are taken back in OnHide, so the two
 * must stay matched.
 */
using Stage;

namespace BrixGame;

/// <summary>The list of everything that can stand on the farm. The player drags it to its place.</summary>
[UILogicHandler(Template)]
public sealed class BuildUI : UILogicBase
{
    public const string Template = "UI-Build";

    private const int CardsOnPage = 8;

    private readonly List<BuildTab> tabs = [];
    private readonly List<BuildCard> cards = [];
    private GameUIComponent? sheet, back, forth;
    private GameLabel? title;
    private int page;
    private ConfBuildingList list = null!;

    public override void OnInit()
    {
        base.OnInit();
        sheet = Make<GameUIComponent>("Sheet");
        title = Make<GameLabel>("Sheet:Title");
        back = Make<GameButton>("Sheet:Back");
        back?.AddClickCallBack(_ => Turn(-1));
        forth = Make<GameButton>("Sheet:Forth");
        forth?.AddClickCallBack(_ => Turn(1));
        SetCloseBtnID("Sheet:Close");

        var bar = Make<GameUIContainer>("Sheet:Tabs")!;
        foreach (var row in ConfBuildingList.array)
        {
            var tab = bar.AddChild<BuildTab>();
            tab.Show(row, () => Open(row));
            tabs.Add(tab);
        }

        var grid = Make<GameUIContainer>("Sheet:Cards")!;
        grid.EnsureSize<BuildCard>(CardsOnPage);
        for (var i = 0; i < CardsOnPage; i++)
        {
            var card = grid.GetChild<BuildCard>(i)!;
            card.Taken = Hide;
            card.Left = Return;
            cards.Add(card);
        }

        list = ConfBuildingList.array[0];
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        Events.Game.ClearOperationUI += Close;
        Events.Building.ClearAllBuilding += Close;
        // Comes before Fill is subscribed, because it raises Changed itself, and Open draws the
        // page anyway.
        Catalogue.HasBeenSeen();
        Catalogue.Changed += Fill;
        Open(list);
    }

    public override void OnHide()
    {
        base.OnHide();
        Events.Game.ClearOperationUI -= Close;
        Events.Building.ClearAllBuilding -= Close;
        Catalogue.Changed -= Fill;
        // Closing in the middle of a drag ends the placement just as a cancelled drag does.
        Placing.Drop();
    }

    private void Close() => CloseFrame();

    private void Open(ConfBuildingList row)
    {
        // The same list keeps its page when shown again; another one starts at the first, as the
        // old page may lie beyond its end.
        if (row != list)
            page = 0;
        list = row;
        title?.Text = row.ListName;
        foreach (var tab in tabs)
            tab.Pick(row);
        Fill();
    }

    private void Turn(int pages)
    {
        // Not checked against the ends: Fill hides the button that would lead past them.
        page += pages;
        Fill();
    }

    private void Fill()
    {
        // With 19 buildings, page 2 begins at 16: three cards show, five hide, and as 24 is not
        // below 19 there is no way forth.
        var first = page * CardsOnPage;
        for (var i = 0; i < CardsOnPage; i++)
        {
            cards[i].Visible = first + i < list.BuildingId.Length;
            if (cards[i].Visible)
                cards[i].Show(list.BuildingId[first + i]);
        }

        back?.Visible = page > 0;
        forth?.Visible = first + CardsOnPage < list.BuildingId.Length;
    }

    /// <summary>The sheet makes room for the farm, but stays: a hidden card would lose the finger.</summary>
    private void Hide() => sheet?.Y = UiKitUtils.InvalidUIPostion.Y;

    private void Return()
    {
        sheet?.Y = 0;
        Fill();
    }
}
