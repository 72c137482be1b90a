using Stage;

namespace BrixGame;

/// <summary>Changes the width that the object asks of its layout.</summary>
[ForScripts]
public class TweenLayoutWidth : IntTween
{
    private LayoutElement? element;

    public override int value { get => (int)Element.PreferredWidth; set => Element.PreferredWidth = value; }

    private LayoutElement Element => element ??= Get<LayoutElement>() ?? throw new InvalidOperationException($"{SceneObject.Path} has no layout element");
}
