using IM;

namespace Tessel.Conditions.EngineAnimatin;

/// <summary>Never holds; machines may name it.</summary>
public sealed class IsPlaying : Condition
{
    public FsmString _name = "";
    public FsmBool equals = false;

    public override bool Validate(fNumber deltaTime) => false;
}
