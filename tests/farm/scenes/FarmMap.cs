/*
 * Opens the farm with half the map's size as the camera's half height, so that the whole square
 * map fits, and places obstacles before buildings.
 */
using System.Numerics;
using BrixGame;
using Stage;
using Tests.Playing;

namespace Tests.FarmWorld;

/// <summary>The whole map at a glance.</summary>
internal sealed class FarmMap : ITestScene
{
    public void Open(GameLoop loop) => Farmland.Open(static camera =>
    {
        camera.OrthographicSize = GameConst.MapSize / 2;
        camera.Transform.Position = new Vector3(GameConst.MapSize / 2, -GameConst.MapSize / 2, -20);
        FarmBuilder.PlaceObstacles();
        FarmBuilder.PlaceFirstBuildings();
        new SceneObject("Ready").SetActive(true);
    });
}
