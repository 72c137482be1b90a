using IM;

namespace Tessel.Actions;

/// <summary>Waits some whole seconds, from <see cref="timeStart"/> up to <see cref="timeEnd"/>.</summary>
public sealed class Wait : StateAction
{
    public FsmInt timeStart = 0;
    public FsmInt timeEnd = 0;

    private fNumber left;

    public override void OnEnter() => left = DrawSeconds(timeStart, timeEnd);

    public override void OnUpdate(fNumber deltaTime)
    {
        left -= deltaTime;
        if (left < 0)
            Finish();
    }
}
