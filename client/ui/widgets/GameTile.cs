using Stage;

namespace BrixGame;

/// <summary>A list whose entries stand below a layout group inside of it.</summary>
[Wraps(typeof(LayoutGroup))]
[ForScripts]
public class GameTile : GameUIContainer
{
    private Transform? cachedTransform;

    /// <summary>Whether the list is empty each time that it is shown.</summary>
    public bool ClearChildWhenShow { get; set; }

    protected override Transform ContainerTransform => cachedTransform!;

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        if (ClearChildWhenShow)
            Clear();
    }

    protected override void OnInit()
    {
        cachedTransform = GetComponent<LayoutGroup>()?.Transform ?? sceneObject!.Transform;
        base.OnInit();
    }
}
