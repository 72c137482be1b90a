using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A widget that the head-widget panel places.</summary>
internal sealed class HeadUIInfoDetail(HeadUIConfig config, Vector3? worldPosition = null)
{
    public GameUIComponent UIComponent { get; } = config.UiCommpoent;

    public Type UITemplateType { get; } = config.TemplateType;

    public bool CheckScale { get; } = config.isCheckScale;

    /// <summary>Beyond each edge of the screen the widget is still shown for half of its size.</summary>
    public Rect borderRect { get; } = config.UIRect;

    /// <summary>What its owner wants; it may be out of sight all the same.</summary>
    public bool Visible { get; set; } = true;

    /// <summary>Whether the panel keeps the widget out of sight, and not its owner.</summary>
    public bool IsOut { get; set; } = true;

    /// <summary>Whether it waits for the end of a cut scene.</summary>
    public bool IsWaiting { get; set; }

    public bool DontUpdatePos { get; set; } = config.DontUpdatePos;

    public HeadUIContainer? Container { get; set; }

    /// <summary>The point to follow; none when the object that it belongs to is gone.</summary>
    public Vector3? Target => CachedTransform ? CachedTransform!.Position : worldPosition;

    private Transform? CachedTransform { get; } = config.BindPoint;
}
