using Stage;

namespace BrixGame;

/// <summary>An item of a recycling list. It is told which entry to show by <see cref="GameUIComponent.OnShow"/>, with the index as the parameter.</summary>
[ForScripts]
public class ReuseScrollObject : GameUIComponent
{
    /// <summary>The item's own copy of the list's template.</summary>
    public SceneObject G = null!;

    /// <summary>The entry that the item shows now, counted from 0.</summary>
    public int Index;

    private RectTransform? r;
    private LinearLayoutGroup? layoutGroup;

    public RectTransform R => r ? r! : r = G.UseRect();

    public LinearLayoutGroup? LayoutGroup => layoutGroup ? layoutGroup : layoutGroup = R.Get<LinearLayoutGroup>();

    public void Refresh(int index) => OnRefresh(index);

    /// <summary>The entry at the item's index has changed.</summary>
    public virtual void OnRefresh(int index)
    {
    }
}
