/*
 * Narrows the console's list by hiding rows, not by removing them, so each row keeps its place. A
 * change of the search field reaches OnSearch, which matches the text against each row's KeyWorld.
 * A click on a tab reaches OnclickType or OnClickToggle, which store one filter and let Filter
 * apply both. Either path ends in ShowNewList, which marks the tabs. MakeFilters creates the tabs
 * and gives them the numbers that the clicks read back.
 */
using System.Globalization;
using Stage;

namespace BrixGame;

/// <content>What narrows the list: a search, or a category together with a kind.</content>
public sealed partial class GMUILogic
{
    /// <summary>The controls of the kinds have a number that is one above the table's.</summary>
    private const int MoreControl = 1, MainControl = 2;

    private readonly List<Tab> categories = [], kinds = [];
    private Tab? everything;

    /// <summary>The category and the kind that rows must have; empty for any.</summary>
    private string keyWorld = "1", ToggleType = "1";

    /// <summary>
    /// Upper and lower case count as different. A text that is not empty passes over both filters
    /// but leaves them stored for the next tab click; an empty one matches each row and drops them.
    /// </summary>
    public void OnSearch(string text)
    {
        lstGM.EnsureSize<GMItem>(gmNames.Count);
        if (text.Length == 0)
            keyWorld = ToggleType = "";
        foreach (var row in Rows)
            row.Visible = row.KeyWorld.Contains(text, StringComparison.Ordinal);
        ShowNewList(isFiltered: false);
    }

    public void OnclickType(SceneObject control)
    {
        keyWorld = Written(ParameterOf(control));
        Filter(showsClasses: false);
    }

    public void OnClickToggle(SceneObject control)
    {
        // The controls carry 1 and 2, which become "0" and "1"; so MainControl asks for rows whose
        // kind field is "1".
        ToggleType = Written(ParameterOf(control) - 1);
        // Class rows carry no such fields; a click on a kind lists them only when both filters are
        // "1".
        Filter(showsClasses: ToggleType == "1" && keyWorld == "1");
    }

    private static string Written(int number) => number.ToString(CultureInfo.InvariantCulture);

    private int ParameterOf(SceneObject control) => (int)getCompByObject(control)!.Parameter!;

    private void MakeFilters()
    {
        everything = Make<Tab>("GMBox:Categories:All");
        everything?.AddClickCallBack(ShowEverything);
        Add(categories, Make<Tab>("GMBox:Categories:Game"), (int)GmCategory.Game, OnclickType);
        Add(categories, Make<Tab>("GMBox:Categories:Level"), (int)GmCategory.Level, OnclickType);
        Add(categories, Make<Tab>("GMBox:Categories:Picture"), (int)GmCategory.Picture, OnclickType);
        Add(kinds, Make<Tab>("GMBox:Kinds:Main"), MainControl, OnClickToggle);
        Add(kinds, Make<Tab>("GMBox:Kinds:More"), MoreControl, OnClickToggle);
        ShowNewList(isFiltered: false);

        static void Add(List<Tab> tabs, Tab? tab, int parameter, EventTriggerListener.VoidDelegate onClick)
        {
            tab!.Parameter = parameter;
            tab.AddClickCallBack(onClick);
            tabs.Add(tab);
        }
    }

    private void ShowEverything(SceneObject control)
    {
        // OnSearch is also called directly, so the reset does not hinge on the field reporting a
        // change when it was empty already.
        searchField?.Text = "";
        OnSearch("");
    }

    private void Filter(bool showsClasses)
    {
        // A tab takes the place of the search. Emptying that would drop the filters too.
        var filters = (keyWorld, ToggleType);
        searchField?.Text = "";
        (keyWorld, ToggleType) = filters;

        foreach (var row in Rows)
        {
            row.Visible = row.KeyWorld.Contains('#')
                ? Suits(keyWorld, FieldOf(row.KeyWorld, CategoryField)) && Suits(ToggleType, FieldOf(row.KeyWorld, KindField))
                : showsClasses;
        }

        ShowNewList(isFiltered: true);

        // An empty filter accepts even a row too short to have the field; "1" rejects that row,
        // whose field is null.
        static bool Suits(string wanted, string? field) => wanted.Length == 0 || wanted == field;
    }

    /// <summary>Marks the tabs by which the list is narrowed, and shows it from its top.</summary>
    private void ShowNewList(bool isFiltered)
    {
        everything?.IsPicked = !isFiltered || keyWorld.Length == 0;
        foreach (var tab in categories)
            tab.IsPicked = isFiltered && keyWorld == Written((int)tab.Parameter!);
        foreach (var tab in kinds)
            tab.IsPicked = isFiltered && ToggleType == Written((int)tab.Parameter! - 1);
        lstGM.Y = 0;
    }

    private sealed class Tab : GameUIComponent
    {
        private GameUIComponent? picked;

        public bool IsPicked { set => picked?.Visible = value; }

        protected override void OnInit() => picked = Make<GameUIComponent>("Picked");
    }
}
