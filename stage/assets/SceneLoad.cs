namespace Stage;

/// <summary>A scene on its way.</summary>
internal sealed class SceneLoad(string name, SceneLoadMode mode)
{
    public string Name => name;

    public Request<Scene> Request { get; } = new();

    public Request<StageObject>? Content { get; set; }

    /// <summary>Opens the scene with what was loaded for it.</summary>
    public void Open()
    {
        if (Content!.Error is { } error && mode == SceneLoadMode.Additive)
        {
            Request.Finish(null, error);
            return;
        }
        // One that was asked for again while it was on its way stands only once.
        if (mode == SceneLoadMode.Additive)
            SceneLoader.Unload(name);
        var scene = Scenes.Open(name, mode);
        if (Content.Error is null)
            Fill(scene, (Template)Content.Result!);
        Scenes.TellLoaded(scene, mode);
        Request.Finish(scene, Content.Error);
    }

    private static void Fill(Scene scene, Template content)
    {
        var active = Scenes.Active;
        Scenes.Active = scene;
        content.CreateScene();
        Scenes.Active = active;
    }
}
