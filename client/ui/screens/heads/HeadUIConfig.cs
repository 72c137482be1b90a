using Stage;

namespace BrixGame;

/// <summary>Describes one widget that follows a world object.</summary>
[ForScripts]
public struct HeadUIConfig
{
    /// <summary>The owner; -1 for a widget that belongs to none.</summary>
    public long ActorID;

    public Transform? BindPoint;

    /// <summary>The widget's class, by which it can be had again after it was freed.</summary>
    public Type TemplateType;

    public GameUIComponent UiCommpoent;

    /// <summary>Whether the widget is placed once and then stays there.</summary>
    public bool DontUpdatePos;

    /// <summary>Whether the widget shrinks as the camera moves away.</summary>
    public bool isCheckScale;

    public HeadLayer HeadLayer;

    /// <summary>Its size is how far beyond the screen's edges the widget is still shown.</summary>
    public Rect UIRect;

    /// <summary>Whether the widget takes touches.</summary>
    public bool canRayCast;
}
