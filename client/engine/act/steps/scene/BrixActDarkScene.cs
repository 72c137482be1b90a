namespace BrixEngine.Implement;

/// <summary>Darkens the scene around its figures, and tells the scripts when that begins ("1") and ends ("0").</summary>
[ActTypeName(ActType.SceneDark), DisplayName("Darken the scene")]
public sealed class BrixActDarkScene : BrixActTimedStep
{
    private LightFaceEffect? darkened;
    private float oldLightFaceScaleValue = 1;
    private float oldRoleLightAdjust = 1;

    public float LightFaceScale { get; set; }

    public float RoleLightAdjust { get; set; }

    public override ActType ActType => ActType.SceneDark;

    protected override void OnTrigger()
    {
        darkened = BrixRoot.BrixCamera.GetLightFaceEffect();
        if (darkened is null)
            return;

        (oldLightFaceScaleValue, oldRoleLightAdjust) = (darkened.lightFaceScale, darkened.roleLightAdjust);
        (darkened.lightFaceScale, darkened.roleLightAdjust) = (LightFaceScale, RoleLightAdjust);
        Tell(nameof(BrixActDarkScene), "1");
    }

    protected override void OnEnd()
    {
        if (darkened is null)
            return;

        (darkened.lightFaceScale, darkened.roleLightAdjust) = (oldLightFaceScaleValue, oldRoleLightAdjust);
        darkened = null;
        Tell(nameof(BrixActDarkScene), "0");
    }
}
