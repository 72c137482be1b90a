namespace Stage;

/// <summary>A developer's tool that says in every frame what it shows on top of everything else.</summary>
public abstract class GuiBehaviour : Behaviour
{
    private Gui? gui;

    /// <summary>Once a frame, after the updates. What is not asked for again disappears.</summary>
    protected abstract void OnGui(Gui gui);

    protected internal sealed override void OnLateUpdate()
    {
        var shown = gui ??= new Gui();
        shown.Begin();
        OnGui(shown);
        shown.End();
    }

    internal override void Deactivated()
    {
        gui?.Destroy();
        gui = null;
        base.Deactivated();
    }
}
