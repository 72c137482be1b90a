using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>What the tools need to know of a scene's water. It does nothing in the game.</summary>
public sealed class Water : Component
{
    public const string MAT_PATH = "Assets/Res/Scenebak/gy-fbx/Materials/lightface_water_flare.mat";

    public Texture? wavaLightTexture, wavaLightNoiseTexture;
    public Vector2 tiling = Vector2.One;
    public SceneObject? lightFaceSceneObject;
}
