using Stage;

namespace BrixGame;

/// <summary>Makes a row of a private chat as high as what it shows.</summary>
public sealed class ChatAutoResize : Behaviour
{
    public OtherChat OtherChat = new();
    public SelfChat SelfChat = new();
    public TimeObj TimeObj = new();

    private LayoutElement? element;
    private bool _needRefresh, _onenabled;

    /// <summary>Fits the row to its text; one that was never shown does so when it is.</summary>
    [ForScripts]
    public void Refresh()
    {
        if (_onenabled)
            LayOut();
        else
            _needRefresh = true;
    }

    protected override void OnEnable()
    {
        _onenabled = true;
        LayOut();
    }

    protected override void OnUpdate()
    {
        if (_needRefresh)
            LayOut();
        _needRefresh = false;
    }

    private void LayOut()
    {
        element ??= SceneObject.Get<LayoutElement>()!;
        element.PreferredHeight = TimeObj.Follow(SelfChat.IsVisible ? SelfChat : OtherChat);
    }
}
