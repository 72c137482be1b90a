using Stage;

namespace BrixGame;

/// <summary>The logic of one screen.</summary>
public class UILogicBase
{
    private readonly HashSet<GameUIComponent> components = [];

    /// <summary>Takes a widget of this screen into its set; those of others are left alone.</summary>
    public void AddComponent(GameUIComponent widget)
    {
        if (widget.LogicHandler == this)
            components.Add(widget);
    }

    public void RemoveComponent(GameUIComponent widget)
    {
        if (widget.LogicHandler == this)
            components.Remove(widget);
    }
}
