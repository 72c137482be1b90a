using Stage;

namespace BrixGame;

/// <summary>What lies behind a <see cref="GameUICompoentExpand"/> while it is shown.</summary>
public class UIBGConfig : Component
{
    /// <summary>A blurred picture of the whole screen, taken once.</summary>
    public bool m_UIBlur;

    /// <summary>The living scene, out of focus.</summary>
    public bool m_GameBlur;

    /// <summary>The picture is not taken before this image has its sprite.</summary>
    public Image? blurWaitImage;
}
