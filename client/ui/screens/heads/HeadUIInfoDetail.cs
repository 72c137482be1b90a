using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A widget that the head-widget panel places.</summary>
internal sealed class HeadUIInfoDetail(HeadUIConfig config, Vector3? worldPosition = null)
{
    public GameUIComponent UIComponent { get; } = config.UiCommpoent;

    public Type UITemplateType { get; } = config.TemplateType;

    public bool CheckScale { get; } = config.isCheckScale;

    /// <summary>How far beyond the screen's edges the widget is still shown.</summary>
    public Vector2 Border { get; } = config.UIRect.Size / 2;

    /// <summary>What its owner wants; it may be out of sight all the same.</summary>
    public bool Visible { get; set; } = true;

    /// <summary>Whether the panel keeps the widget out of sight, and not its owner.</summary>
    public bool IsOut { get; set; } = true;

    public bool DontUpdatePos { get; set; } = config.DontUpdatePos;

    public HeadUIContainer? Container { get; set; }

    /// <summary>The point to follow; none when the object that it belongs to is gone.</summary>
    public Vector3? Target => config.BindPoint ? config.BindPoint!.Position : worldPosition;
}
