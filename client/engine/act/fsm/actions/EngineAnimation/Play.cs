namespace Tessel.Actions.EngineAnimation;

/// <summary>Does nothing; machines may name it.</summary>
public sealed class Play : StateAction
{
    public FsmString _name = "";
    public FsmBool everyFrame = false;
}
