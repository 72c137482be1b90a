using Stage;

/// <summary>Draws the shared picture of models in every frame in which anybody uses it.</summary>
public class UIModelCamera : Behaviour
{
    [NoTemplate] public Camera? camera;

    /// <summary>Draws the pictures that are asked for one by one; none for each model's own shader.</summary>
    public Shader? useShader;

    public string replacebyTag = "QUEUE";

    private int _aliveCount;
    private RenderTexture? _renderTexture;

    [NoTemplate]
    public int aliveCount
    {
        get => _aliveCount;
        set
        {
            _aliveCount = value;
            if (value is 0 or 1)
                Enabled = value == 1;
            if (value == 1)
                camera?.Render(useShader, replacebyTag);
        }
    }

    public RenderTexture renderTexture => _renderTexture ??= UIModelManager.GetInstance().GetRenderTexture();

    // Late, when the clips have posed the models.
    protected override void OnLateUpdate()
    {
        if (_aliveCount != 0)
            camera?.Render();
    }
}
