using Stage;

namespace BrixGame;

/// <summary>Forces the queues of the materials beside it, for as long as <see cref="change"/> is on.</summary>
[ForScripts]
public sealed class ModifyRenderQueue : Behaviour
{
    /// <summary>The queue that each material has.</summary>
    public int[] matQueue = [];

    /// <summary>The queue that each shall have. Materials beyond its end keep theirs.</summary>
    public int[] renderqueue = [];

    public bool change;

    protected override void OnStart() => matQueue = Array.ConvertAll(Get<Renderer>()?.Materials ?? [], static material => material?.Queue ?? 0);

    protected override void OnUpdate()
    {
        if (!change || Get<Renderer>()?.Materials is not { } materials)
            return;

        Array.Resize(ref matQueue, materials.Length);
        for (var slot = 0; slot < materials.Length && slot < renderqueue.Length; slot++)
        {
            if (materials[slot] is { } material)
                matQueue[slot] = material.Queue = renderqueue[slot];
        }
    }
}
