/*
 * Overwrites two values of the camera's LightFaceEffect at the trigger and puts the kept ones back
 * at the end. The field darkened links the two: it stays null when the camera has no such effect,
 * and then OnEnd restores and tells nothing.
 */
namespace BrixEngine.Implement;

/// <summary>Darkens the scene around its figures, and tells the scripts when that begins ("1") and ends ("0").</summary>
[ActTypeName(ActType.SceneDark), DisplayName("Darken the scene")]
public sealed class BrixActDarkScene : BrixActTimedStep
{
    private readonly FoundValue<float> oldLightFaceScaleValue = new(nameof(LightFaceEffect.lightFaceScale));
    private readonly FoundValue<float> oldRoleLightAdjust = new(nameof(LightFaceEffect.roleLightAdjust));
    private LightFaceEffect? darkened;

    public float LightFaceScale { get; set; }

    public float RoleLightAdjust { get; set; }

    public override ActType ActType => ActType.SceneDark;

    protected override void OnTrigger()
    {
        darkened = BrixRoot.BrixCamera.GetLightFaceEffect();
        if (darkened is null)
            return;

        // Both values must be kept before the assignment below, or the end would bring back the
        // step's own values.
        oldLightFaceScaleValue.Keep(darkened, darkened.lightFaceScale);
        oldRoleLightAdjust.Keep(darkened, darkened.roleLightAdjust);
        (darkened.lightFaceScale, darkened.roleLightAdjust) = (LightFaceScale, RoleLightAdjust);
        Tell(nameof(BrixActDarkScene), "1");
    }

    protected override void OnEnd()
    {
        if (darkened is null)
            return;

        (darkened.lightFaceScale, darkened.roleLightAdjust) = (oldLightFaceScaleValue.Return(), oldRoleLightAdjust.Return());
        // A repeated OnEnd now stops at the check above, so one "1" is not followed by two "0".
        darkened = null;
        Tell(nameof(BrixActDarkScene), "0");
    }
}
