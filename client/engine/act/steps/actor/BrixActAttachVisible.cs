namespace BrixEngine.Implement;

/// <summary>Shows or hides something that hangs on the actor. It stays so when the act ends.</summary>
[ActTypeName(ActType.AttachVisible), DisplayName("Show or hide an attachment")]
public sealed class BrixActAttachVisible : BrixActComponent
{
    /// <summary>The name of its template, or a part of it.</summary>
    public string AttachName { get; set; } = "";

    public bool Visible { get; set; }

    public override ActType ActType => ActType.AttachVisible;

    protected override void OnTrigger()
    {
        Entity.GetAttchByName(AttachName)?.Visible = Visible;
        Enable = false;
    }
}
