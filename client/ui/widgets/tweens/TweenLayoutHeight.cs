using Stage;

namespace BrixGame;

/// <summary>Changes the height that the object asks of its layout.</summary>
[ForScripts]
public class TweenLayoutHeight : IntTween
{
    private LayoutElement? element;

    public override int value { get => (int)Element.PreferredHeight; set => Element.PreferredHeight = value; }

    private LayoutElement Element => element ??= Get<LayoutElement>() ?? throw new InvalidOperationException($"{SceneObject.Path} has no layout element");
}
