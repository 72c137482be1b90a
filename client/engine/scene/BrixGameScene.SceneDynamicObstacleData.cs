using System.Numerics;

namespace BrixEngine.Implement;

public sealed partial class BrixGameScene
{
    /// <summary>Something that was put in the way of walkers after the level was made.</summary>
    public sealed record SceneDynamicObstacleData(Vector3 ObstacleCenterPosition, float ObstacleWidth, float ObstacleLength)
    {
        /// <summary>The path data that has the obstacle; none while the level's has not come.</summary>
        internal DetourBase? PlacedIn { get; set; }
    }
}
