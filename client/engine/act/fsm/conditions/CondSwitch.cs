using IM;

namespace Tessel.Conditions;

/// <summary>Holds by chance, drawn once each time its state is entered.</summary>
public sealed class CondSwitch : Condition
{
    /// <summary>The chance in percent.</summary>
    public FsmInt seedValue = 0;

    private readonly FsmBool flag = false;

    public override void OnEnter() => flag.value = System.Random.Shared.Next(100) < seedValue;

    public override bool Validate(fNumber deltaTime) => flag;
}
