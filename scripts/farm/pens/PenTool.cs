using System.Globalization;

namespace BrixGame;

/// <summary>What the player drags over the animals: a bag of feed, or the basket.</summary>
public sealed class PenTool : DragItem
{
    /// <summary>The tool on its tray, and the copy that floats above the finger.</summary>
    private readonly List<(GameImage? Picture, GameLabel? Count)> looks = [];

    protected override string DragStr => "";

    /// <summary>Puts it on a tray, which leads its drags.</summary>
    public void LieOn(OperationBase tray)
    {
        // The tray has its floating copy take over the look, which only the game's own items can: this one takes over nothing.
        tray.CreateCopyCompoent(new CropReward { sceneObject = sceneObject });
        AddLook(tray.Children[^1]);
        UpdateInfo(tray);
    }

    /// <param name="left">How many there are.</param>
    public void Show(string image, int left)
    {
        foreach (var (picture, count) in looks)
        {
            picture?.Sprite = image;
            picture?.SetGray(left == 0);
            count?.Text = left.ToString(CultureInfo.InvariantCulture);
        }
    }

    public override void CopyFrom(DragItem? item)
    {
    }

    protected override void OnInit()
    {
        base.OnInit();
        AddLook(this);
    }

    private void AddLook(GameUIComponent tool) => looks.Add((tool.Make<GameImage>("gongju"), tool.MakeOptional<GameLabel>("TextRoot:Text")));
}
