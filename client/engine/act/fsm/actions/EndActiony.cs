namespace Tessel.Actions;

/// <summary>Is finished as soon as it begins.</summary>
public sealed class EndActiony : StateAction
{
    public override void OnEnter() => Finish();
}
