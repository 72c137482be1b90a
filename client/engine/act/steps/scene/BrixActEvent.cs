namespace BrixEngine.Implement;

/// <summary>Tells the scripts that the act has come to a point.</summary>
[ActTypeName(ActType.Event), DisplayName("Event")]
public sealed class BrixActEvent : BrixActComponent
{
    /// <summary>The events that tools offer, with what they call them.</summary>
    public static readonly (string Name, string Description)[] arrayEvent =
    [
        ("ActEvent", "ActEvent"),
        ("GeneralEvent", "GeneralEvent"),
        ("ChainSkillEvent", "触发下一个连续技"),
        ("Chat", "对话气泡"),
        ("Pause", "暂停战斗"),
        ("BossCamera", "切换到Boss视角"),
        ("HideWeapon", "隐藏武器"),
        ("ShowWeapon", "显示武器"),
        ("LensDistortionBlur", "镜头模糊"),
        ("ChromaticAberration", "镜头色差"),
        ("CameraPathAnimation", "技能大招镜头"),
        ("CameraShake", "大招震屏"),
        ("CameraFadeout", "镜头淡出"),
    ];

    [DisplayName("Event"), JsonField(JsonFieldTypes.ActEvent)]
    public string? EventName { get; set; }

    public string? EventParam { get; set; }

    /// <summary>Whether an act that ends before this step's time raises the event all the same.</summary>
    public bool DestoryRun { get; set; }

    public override ActType ActType => ActType.Event;

    protected override void OnTrigger()
    {
        Enable = false;
        Tell(EventName, EventParam);
    }

    protected override void OnEnd()
    {
        if (DestoryRun && !hasTriggered)
            Tell(EventName, EventParam);
    }
}
