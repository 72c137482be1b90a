/*
 * Slides the object along a straight line by setting its start position plus a share of the offset
 * at each update, so rounding does not pile up from step to step.
 */
using System.Numerics;
using IM;

namespace Tessel.Actions;

/// <summary>Moves the object by so much along x and y, evenly within a time.</summary>
public sealed class MoveTo : StateAction
{
    public FsmFloat toPosX = 0;
    public FsmFloat toPosY = 0;
    public FsmFloat time = 0;

    private Vector3 start;
    private fNumber runTime;

    public override void OnEnter() => (start, runTime) = (Player!.Transform!.Position, fNumber.zero);

    public override void OnUpdate(fNumber deltaTime)
    {
        runTime += deltaTime;
        var total = time.value.FI();
        // At 0.5 of 2 seconds the share is 0.25; a time of 0 or less gives 1, so the first update
        // jumps to the end.
        var share = total > 0 ? MathF.Min(1, (float)(runTime / total)) : 1;
        Player!.Transform!.Position = start + new Vector3(toPosX, toPosY, 0) * share;
        if (share >= 1)
            Finish();
    }
}
