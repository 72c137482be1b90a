using Stage;

namespace BrixGame;

/// <summary>Keeps what is below it active only while a camera sees its object.</summary>
public sealed class EffectAutoVisible : Behaviour
{
    private SceneObject[] objs = [];
    private MeshRenderer? watched;

    protected override void OnStart()
    {
        objs = [.. SceneObject.GetAllInChildren<Transform>().Skip(1).Select(static below => below.SceneObject)];
        watched = SceneObject.GetOrAdd<MeshRenderer>();
        watched.VisibilityChanged += Show;
    }

    protected override void OnDestroy() => watched?.VisibilityChanged -= Show;

    private void Show(bool isVisible)
    {
        foreach (var thing in objs)
            thing.SetActive(isVisible);
    }
}
