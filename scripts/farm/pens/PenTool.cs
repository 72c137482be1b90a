using System.Globalization;

namespace BrixGame;

/// <summary>What the player drags over the animals: a bag of feed, or the basket.</summary>
public sealed class PenTool : DragItem
{
    private GameImage? picture;
    private GameLabel? count;
    private string icon = "";
    private int number;

    protected override string DragStr => "";

    /// <param name="left">How many there are.</param>
    public void Show(string image, int left)
    {
        (icon, number) = (image, left);
        picture?.Sprite = image;
        picture?.SetGray(left == 0);
        count?.Text = left.ToString(CultureInfo.InvariantCulture);
    }

    public override void CopyFrom(DragItem? item)
    {
        if (item is PenTool { icon.Length: > 0 } feed)
            Show(feed.icon, feed.number);
    }

    protected override void OnInit()
    {
        base.OnInit();
        picture = Make<GameImage>("gongju");
        count = MakeOptional<GameLabel>("TextRoot:Text");
    }
}
