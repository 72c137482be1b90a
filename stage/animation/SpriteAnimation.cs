namespace Stage;

/// <summary>Shows a row of sprites one after the other on the component beside it that has a sprite.</summary>
public sealed class SpriteAnimation : Behaviour
{
    private Component? target;
    private TemplateMember? sprite;
    private float frame;
    private int shown = -1;

    public Sprite[] Frames { get; set; } = [];

    public float FramesPerSecond { get; set; } = 12;

    public WrapMode Wrap { get; set; } = WrapMode.Loop;

    public bool PlayAutomatically { get; set; } = true;

    /// <summary>The frame that shows, counted from 0. Clips may drive it while it does not play by itself.</summary>
    public int Frame { get => (int)frame; set => frame = value; }

    public bool IsPlaying { get; private set; }

    /// <summary>Plays from the first frame on.</summary>
    public void Play()
    {
        frame = 0;
        IsPlaying = true;
        Show();
    }

    protected internal override void OnEnable()
    {
        if (PlayAutomatically && !IsPlaying)
            Play();
    }

    protected internal override void OnUpdate()
    {
        if (IsPlaying && Frames.Length > 0)
        {
            frame += Time.Delta * FramesPerSecond;
            if (Wrap == WrapMode.Once && frame >= Frames.Length)
                IsPlaying = false;
            frame = Wrap == WrapMode.Loop ? frame % Frames.Length : Clips.Wrap(frame, Frames.Length - 0.001f, Wrap);
        }
        Show();
    }

    protected internal override void OnAnimated() => Show();

    private void Show()
    {
        var index = Math.Clamp((int)frame, 0, Math.Max(0, Frames.Length - 1));
        if (index == shown || Frames.Length == 0 || !FindTarget())
            return;
        shown = index;
        sprite!.Set(target!, Frames[index]);
    }

    private bool FindTarget()
    {
        if (target)
            return true;
        foreach (var component in SceneObject.Components)
        {
            if (TemplateMembers.Of(component.GetType()).Find("Sprite") is not { } member || member.Type != typeof(Sprite))
                continue;
            (target, sprite) = (component, member);
            return true;
        }
        return false;
    }
}
