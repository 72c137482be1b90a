namespace BrixGame;

/// <summary>An item in a message box, with how many there are.</summary>
public sealed class AlertItem : GameUIComponent
{
    private GameImage? item_img;
    private GameLabel? count_text;

    public void SetInfo(int id, int count)
    {
        item_img!.Sprite = ConfItem.Get(id)?.Icon ?? "";
        count_text!.Text = $"{count}";
    }

    protected override void OnInit()
    {
        item_img = Make<GameImage>("Image");
        count_text = Make<GameLabel>("Image:Text");
        base.OnInit();
    }
}
