using IM;

namespace Tessel.Conditions;

/// <summary>Holds after some whole seconds, from <see cref="timeStart"/> up to <see cref="timeEnd"/>.</summary>
public sealed class CondRandomTime : Condition
{
    public FsmInt timeStart = 0;
    public FsmInt timeEnd = 0;

    private fNumber left;

    public override void OnEnter() => left = DrawSeconds(timeStart, timeEnd);

    public override bool Validate(fNumber deltaTime)
    {
        left -= deltaTime;
        return left <= 0;
    }
}
