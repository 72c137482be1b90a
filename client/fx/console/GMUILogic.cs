/*
 * Builds one list from two sources, command classes and table rows, and runs the one that is
 * picked. OnInit collects the names, fills the rows and selects the first; onGMSelect then lays
 * out the inputs and records the choice in currentType for a class or cmdStr for a word. From
 * these onSend makes either a text line for GmWords or an object that runs here or goes out over
 * the network. The list is built in OnInit alone, so table rows have to be in localeValues before
 * it.
 */
using System.Globalization;
using msg;
using Stage;

namespace BrixGame;

/// <summary>The developer's console: lists the commands, takes their inputs and carries them out.</summary>
[UILogicHandler(Template)]
public sealed partial class GMUILogic : UILogicBase
{
    public const string Template = "UI-GMTips";

    /// <summary>
    /// Holds the class names at the front, in the order of gmTypes, then the table's. An index
    /// below gmTypes.Count therefore means a class: with 12 classes, 0 to 11 are classes and 12 is
    /// the first table row.
    /// </summary>
    private readonly List<string> gmNames = [];
    private readonly List<GmCommand> gmTypes = [];

    private GameTile lstGM = null!, tlFields = null!;
    private GameButton? btnClose, btnSend;
    private GameLabel? HelpDes;
    private GameInputField? searchField;
    private GameUIComponent? gmOrder, classNote, details;
    private GMItem? currentGMItem;

    /// <summary>What the chosen row is: a class, or the word of a table's row.</summary>
    private GmCommand? currentType;
    private string cmdStr = "";

    private IEnumerable<GMField> Fields => Enumerable.Range(0, tlFields.ChildCount).Select(index => tlFields.GetChild<GMField>(index)!);

    private IEnumerable<GMItem> Rows => Enumerable.Range(0, lstGM.ChildCount).Select(index => lstGM.GetChild<GMItem>(index)!);

    public override void OnInit()
    {
        // Nothing is filtered yet, but the first tab click already builds on these values: a
        // category then lists only its rows of kind "1".
        keyWorld = ToggleType = "1";
        base.OnInit();
        // Who tries one effect after the other finds his row again.
        AutoDestroy = false;
        InitGms();
        SetCloseBtnID("GMBox:Bottom-Box:btnExit");
        gmOrder = Make<GameUIComponent>("GMBox:Center-Box-Left");
        gmOrder?.Visible = true;
        lstGM = Make<GameTile>("GMBox:Center-Box-Left:Scrollview:Panel")!;
        FillList();

        details = Make<GameUIComponent>("GMBox:Center-Box-Right:DaoJuMingZi-Text");
        tlFields = Make<GameTile>("GMBox:Center-Box-Right:DaoJuMingZi-Text:SceneObject:fieldGrid")!;
        btnSend = Make<GameButton>("GMBox:Bottom-Box:btnZhixing");
        btnSend?.AddClickCallBack(onSend);
        HelpDes = Make<GameLabel>("GMBox:Center-Box-Right:DaoJuMingZi-Text:DaoJuDengJi-Text");
        classNote = Make<GameUIComponent>("GMBox:Center-Box-Right:ClassNote");
        // Comes after tlFields is made, because selecting clears it at once. The list must not be
        // empty, or First throws.
        onGMSelect(Rows.First().sceneObject!);

        searchField = Make<GameInputField>("GMBox:Center-Box-Left:InputField");
        searchField?.AddChangeCallBack(OnSearch);
        btnClose = Make<GameButton>("Button");
        btnClose?.AddClickCallBack(onClose);
        MakeFilters();
    }

    public void onGMSelect(SceneObject row)
    {
        var item = Rows.First(item => item.sceneObject == row);
        // Clicking the chosen row again keeps what was typed into its inputs.
        if (item == currentGMItem)
            return;

        currentGMItem?.Selected = false;
        item.Selected = true;
        (currentGMItem, currentType) = (item, null);
        tlFields.Clear();
        // The help of the row before may have been scrolled.
        details?.Y = 0;
        var index = gmNames.IndexOf(item.GMName);
        classNote?.Visible = index < gmTypes.Count;
        if (index < gmTypes.Count)
            SelectClass(gmTypes[index]);
        else if (localeValues.TryGetValue(item.GMName, out var line))
            SelectTableRow(line.Split('#'));
    }

    public void onSend(SceneObject button)
    {
        if (cmdStr.Length > 0)
            SendLine();
        else if (currentType?.Make(Fields.Select(static field => (field.Field!, field.GetValue()))) is { } command)
            Execute(command);
    }

    public void onClose(SceneObject button) => CloseFrame();

    /// <summary>The console's own step after a command of the client has run.</summary>
    public static void ClientGmOrder(ClientGmObject command)
    {
        if (command is not ShowRenameUI)
            return;

        Functions.UI.HideUI(Template);
        Functions.UI.ShowUI("UI-Rename");
    }

    private static void Execute(object command)
    {
        // An addition, not a substitute: the command still goes on to one of the branches below.
        if (command is CSGmClearAccount)
            ForgetProgress();

        if (command is ClientGmObject local)
        {
            local.Do();
            ClientGmOrder(local);
        }
        else
        {
            Functions.Net.Send.SafeInvoke((IMessageBase)command);
        }
    }

    /// <summary>What this device has noted of the player's first steps.</summary>
    private static void ForgetProgress()
    {
        // The player's id begins each key, so the notes of other players on this device stay.
        var player = PlayerInfo.Instance.HumanId.ToString(CultureInfo.InvariantCulture);
        Preferences.Set(player + "ShowedLevelUI", 0);
        Preferences.Delete(player + "GetManufactureItem");
        Events.Game.OnActSaveComic.SafeInvoke(false);
        Preferences.Delete(player + "DidOrder");
        Preferences.Delete(player + "OrderDel");
    }

    /// <summary>The classes come first, then the table's rows.</summary>
    private void InitGms()
    {
        gmTypes.AddRange(GmCommand.All);
        gmNames.AddRange(gmTypes.Select(static command => command.DisplayName));
        // OrderBy is stable, so rows of equal rank keep the table's order. Category 2 ranks 4 for
        // kind "1" and 5 otherwise, before category 3 at 6; a row without a readable category
        // comes last.
        gmNames.AddRange(localeValues.Select(static row => SortItem.Of(row.Key, row.Value)).OrderBy(static item => item.pro).Select(static item => item.key));
    }

    private void FillList()
    {
        lstGM.EnsureSize<GMItem>(gmNames.Count);
        foreach (var (index, row) in Rows.Index())
        {
            row.GMName = row.sceneObject!.Name = gmNames[index];
            row.Selected = false;
            row.KeyWorld = index < gmTypes.Count ? gmTypes[index].SearchKey : localeValues[gmNames[index]];
            row.AddClickCallBack(onGMSelect);
        }
    }

    private void SelectClass(GmCommand command)
    {
        (currentType, cmdStr) = (command, "");
        foreach (var input in command.Inputs)
            tlFields.AddChild<GMField>().Field = input;
        HelpDes?.Text = "";
    }

    /// <summary>
    /// A template "word A B" gives two inputs, named A and B, and leaves "word" in cmdStr. The help
    /// field exists, as ADDGmOrder admits only lines with at least four fields.
    /// </summary>
    private void SelectTableRow(string[] fields)
    {
        var words = fields[TemplateField].Split(' ');
        foreach (var argument in words[1..])
            tlFields.AddChild<GMField>().Name = argument;
        HelpDes?.Text = "说明：\n" + WithBreaks(fields[HelpField]);
        cmdStr = words[0];
    }

    private void SendLine()
    {
        if (tlFields.ChildCount == 0)
            return;

        // Values follow in the order of the inputs: "word" with 3 and 4 becomes "word 3 4". An
        // empty input between others leaves two spaces together.
        var line = string.Join(' ', [cmdStr, .. Fields.Select(static field => field.GetValue())]);
        // What a word does is seen in the game, which the console covers.
        CloseFrame();
        GmWords.Run(line);
    }
}
