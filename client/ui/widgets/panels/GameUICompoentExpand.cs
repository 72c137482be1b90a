namespace BrixGame;

/// <summary>A panel that puts what lies behind it out of focus, as its <see cref="UIBGConfig"/> says.</summary>
[ForScripts]
public class GameUICompoentExpand : GameUIComponent
{
    public bool m_BlackBg;

    public int alpha = 100;

    private static int G_GameBlurCount;
    private static bool G_ISUIBlur;
    private static BoxBlurSprite? G_ShowBlurSprite;

    private BoxBlurSprite? boxBlurSprite;
    private bool m_GameBlur, m_UIBlur;

    // This panel's share of the count.
    private int counted;

    // Its share while its screen is hidden.
    private int resting;

    /// <summary>Every showing counts, and needs a hiding of its own before the scene is sharp again.</summary>
    public override bool Visible
    {
        get => base.Visible;
        set
        {
            if (!value)
                resting = 0;
            if (m_GameBlur)
                CountGameBlur(value);
            if (m_UIBlur)
                ShowSnapshot(value);
            base.Visible = value;
        }
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        for (; resting > 0; resting--)
            CountGameBlur(true);
    }

    public override void OnHide()
    {
        base.OnHide();
        if (!Visible)
            return;
        // It is the whole screen that leaves, with the panel still open in it.
        resting += counted;
        LetGo();
    }

    public override void Dispose()
    {
        base.Dispose();
        resting = 0;
        LetGo();
    }

    protected override void OnInit()
    {
        if (sceneObject!.Get<UIBGConfig>() is not { } config)
            return;
        (m_GameBlur, m_UIBlur) = (config.m_GameBlur, config.m_UIBlur);
        if (!m_UIBlur)
            return;
        boxBlurSprite = sceneObject.GetOrAdd<BoxBlurSprite>();
        boxBlurSprite.waitImage = config.blurWaitImage;
        // Without a picture it would be a white sheet.
        boxBlurSprite.Enabled = boxBlurSprite.Sprite;
    }

    private void LetGo()
    {
        while (counted > 0)
            CountGameBlur(false);
        if (m_UIBlur)
            ShowSnapshot(false);
    }

    private void CountGameBlur(bool show)
    {
        if (show)
        {
            counted++;
            if (G_GameBlurCount++ == 0)
                ShaderMod.Instance.StartBlendShader();
        }
        else if (counted > 0)
        {
            counted--;
            if (--G_GameBlurCount == 0)
                ShaderMod.Instance.StopBlendShader();
        }
    }

    /// <summary>There is one picture for all panels; it belongs to the first until that is hidden.</summary>
    private void ShowSnapshot(bool show)
    {
        if (show && !G_ISUIBlur)
        {
            (G_ISUIBlur, G_ShowBlurSprite) = (true, boxBlurSprite);
            boxBlurSprite!.OnEnableDraw();
        }
        else if (!show && G_ShowBlurSprite == boxBlurSprite)
        {
            (G_ISUIBlur, G_ShowBlurSprite) = (false, null);
        }
    }
}
