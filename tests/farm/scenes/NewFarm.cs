using Stage;
using Tests.Playing;

namespace Tests.FarmWorld;

/// <summary>The farm as a new player finds it.</summary>
internal sealed class NewFarm : ITestScene
{
    public void Open(GameLoop loop) => Farmland.Open(static camera =>
    {
        FarmFinger.Watch(camera);
        FarmBuilder.PlaceObstacles();
        FarmBuilder.PlaceFirstBuildings();
        new SceneObject("Ready").SetActive(true);
    });
}
