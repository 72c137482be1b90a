using Stage;

namespace BrixEngine.Implement;

/// <summary>Turns the actor about his upward axis, at once.</summary>
[ActTypeName(ActType.TurnDegree), DisplayName("Turn")]
public sealed class BrixActTurnDegree : BrixActComponent
{
    public float Degree { get; set; }

    public override ActType ActType => ActType.TurnDegree;

    protected override void OnTrigger() => Entity.Rotation *= Rotations.FromEuler(0, Degree, 0);
}
