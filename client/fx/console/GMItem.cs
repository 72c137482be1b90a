namespace BrixGame;

/// <summary>A row of the console's list.</summary>
public sealed class GMItem : GameLabel
{
    private GameUIComponent? picked;

    public string GMName { get => Text ?? ""; set => Text = value; }

    /// <summary>What a search looks through: a class's full name, or a whole line of the table.</summary>
    public string KeyWorld { get; set; } = "";

    public bool Selected
    {
        get;
        set
        {
            field = value;
            picked?.Visible = value;
        }
    }

    protected override void OnInit()
    {
        base.OnInit();
        picked = Make<GameUIComponent>("Picked");
    }
}
