namespace BrixEngine.Implement;

/// <summary>Leaves the things of the scene out of the picture, and tells the scripts when that begins ("1") and at every end ("0").</summary>
[ActTypeName(ActType.HideScene), DisplayName("Hide the scene")]
public sealed class BrixActHideScene : BrixActTimedStep
{
    public override ActType ActType => ActType.HideScene;

    protected override void OnTrigger() => Hide(true);

    protected override void OnEnd() => Hide(false);

    private void Hide(bool hidden)
    {
        BrixRoot.BrixCamera.HideScene = hidden;
        Tell(nameof(BrixActHideScene), hidden ? "1" : "0");
    }
}
