namespace BrixEngine.Implement;

/// <summary>A keyed animation of several transforms, as tools edit it.</summary>
public sealed class BrixCurvAnim : BrixBaseComponent
{
    public const int FramePerSecond = 60;

    public int FrameCount { get; set; } = 300;

    /// <summary>One for each transform.</summary>
    public List<BrixCurvController> Controllers { get; } = [];

    /// <summary>Whether the animation belongs to the scene of <see cref="SceneName"/> alone.</summary>
    public bool RestrictInScene { get; set; }

    public string? SceneName { get; set; }

    public void AddController() => Controllers.Add(new BrixCurvController());

    public void RemoveController(int idx) => Controllers.RemoveAt(idx);
}
