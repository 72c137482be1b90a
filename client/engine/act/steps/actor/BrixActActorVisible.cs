/*
 * Switches the renderers on and below the actor, and keeps a list of those it turned off so that
 * the end can turn them on again. Showing is not undone.
 */
using Stage;

namespace BrixEngine.Implement;

/// <summary>Hides the actor until the act ends, or shows him.</summary>
[ActTypeName(ActType.ActorVisible), DisplayName("Show or hide the actor")]
public sealed class BrixActActorVisible : BrixActComponent
{
    private readonly List<Renderer> switchedOff = [];

    public bool Visible { get; set; }

    public override ActType ActType => ActType.ActorVisible;

    protected override void OnTrigger()
    {
        if (Visible)
            Entity.Visible = true;

        foreach (var renderer in Entity.GetEngineComponentsInChildren<Renderer>(includeInactive: true) ?? [])
        {
            // A renderer that was off already is not listed, so the end does not switch on what
            // something else had hidden.
            if (renderer.Enabled && !Visible)
                switchedOff.Add(renderer);

            renderer.Enabled = Visible;
        }
    }

    protected override void OnEnd()
    {
        switchedOff.ForEach(static renderer => renderer.Enabled = true);
        switchedOff.Clear();
    }
}
