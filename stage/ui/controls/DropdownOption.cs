namespace Stage;

/// <summary>An entry of a drop-down list.</summary>
[TemplateRecord]
public sealed class DropdownOption
{
    public string Text { get; set; } = "";

    public Sprite? Sprite { get; set; }
}
