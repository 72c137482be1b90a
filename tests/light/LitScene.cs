/*
 * Sets up a small stage with the game's built shaders and materials, so that lighting can be
 * checked on real content. The constructor points the shared packaged folder at the built content,
 * loads the shaders from there, and then creates the sun, the hero and the camera whose light face
 * follows the hero. Show adds meshes to the stage, and Global reads what has been set for all
 * shaders. Dispose must be called, or the changed folder stays in force for whatever runs next.
 */
using System.Numerics;
using BrixEngine;
using Stage;
using Tests.Playing;

namespace Tests.LightFace;

/// <summary>The least of a level: a sun, a hero at the origin, and a camera with a light face that looks down on her.</summary>
internal sealed class LitScene : IDisposable
{
    /// <summary>
    /// Field initializers run before the constructor body, so this still holds the path that
    /// Dispose has to put back.
    /// </summary>
    private readonly string usual = Folders.Packaged;
    private readonly Bundle kit = BuiltGame.OpenBundle("level-kit"), people = BuiltGame.OpenBundle("people");

    public LitScene()
    {
        Folders.Packaged = Core.BuiltContent.Packaged;
        Core.BuiltContent.LoadShaders();
        Sun = new SceneObject("sun").Add<Light>();
        Sun.Transform.Forward = new Vector3(1, -1, 0);
        Hero = new SceneObject("hero").Transform;
        Eye = new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        (Eye.Order, Eye.Transform.Position, Eye.Transform.Euler) = (2, new Vector3(0, 16, -8), new Vector3(63, 0, 0));
        Face = Eye.SceneObject.Add<LightFaceEffect>();
        Face.LookAtTarget = Hero;
    }

    public Light Sun { get; }

    public Transform Hero { get; }

    public Camera Eye { get; }

    public LightFaceEffect Face { get; }

    /// <summary>
    /// A global that nobody has set gives NaN in all four parts, so it cannot pass for one that was
    /// set to zero.
    /// </summary>
    public static Vector4 Global(string name) => Shader.Globals.TryGet(ShaderProperty.Number(name), out Vector4 value) ? value : new Vector4(float.NaN);

    public void Dispose() => Folders.Packaged = usual;

    /// <summary>A copy of one of the game's own materials.</summary>
    public Material Material(string name) => new((Material)(name == "role" ? people : kit).LoadNow(name + ".material", typeof(Material))!);

    public MeshRenderer Show(Mesh mesh, string material, Vector3 place, float size = 1, SceneObject? parent = null)
    {
        var renderer = new SceneObject(material, parent).Add<MeshRenderer>();
        (renderer.Mesh, renderer.SharedMaterial) = (mesh, Material(material));
        (renderer.Transform.Position, renderer.Transform.LocalScale) = (place, new Vector3(size));
        return renderer;
    }
}
