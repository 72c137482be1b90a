using Stage;

namespace BrixGame;

/// <summary>One of the things that a row of a chat can show.</summary>
[TemplateRecord]
public class ChatObj
{
    public SceneObject? Go;

    /// <summary>Whether the object is switched on, whatever its parents are.</summary>
    public bool IsVisible => Go is { ActiveSelf: true };

    public virtual int GetHeight() => 0;

    /// <summary>Fits it to what it shows.</summary>
    public virtual void Update()
    {
    }

    protected static int HeightOf(RectTransform? rect) => (int)MathF.Ceiling(rect?.Size.Y ?? 0);
}
