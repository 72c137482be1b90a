using Stage;

namespace BrixGame;

/// <summary>Switches another object on or off when its own is tapped.</summary>
public class UIButtonActivate : Behaviour, IClickHandler
{
    public SceneObject? target;

    public bool state = true;

    public void OnClick(PointerEvent e)
    {
        if (target)
            target!.SetActive(state);
    }
}
