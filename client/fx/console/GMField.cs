using System.Reflection;

namespace BrixGame;

/// <summary>One input of the console's chosen command. Whoever names it gets it empty: the row may have served another command.</summary>
public sealed class GMField : GameLabel
{
    private GameInputField? valueLbl;

    /// <summary>The property that it edits; none for an argument of a table's row.</summary>
    public PropertyInfo? Field
    {
        get;
        set
        {
            field = value;
            Ask(value?.Name ?? "");
        }
    }

    public string Name { get => Text ?? ""; set => Ask(value.Replace("num", "数量")); }

    public string GetValue() => valueLbl?.Text ?? "";

    protected override void OnInit()
    {
        base.OnInit();
        valueLbl = Make<GameInputField>("InputField");
    }

    private void Ask(string name)
    {
        Text = name;
        valueLbl?.Text = "";
        valueLbl?.Visible = name.Length > 0;
    }
}
