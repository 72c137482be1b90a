using System.Numerics;

namespace Stage;

/// <summary>A figure with bones and clips, ready to be put into a scene as often as needed.</summary>
public sealed class Model(string name, Mesh mesh, ModelBone[] bones, AnimationClip[] clips) : StageObject
{
    public override string Name { get; set; } = name;

    public Mesh Mesh { get; } = mesh;

    public ModelBone[] Bones { get; } = bones;

    public AnimationClip[] Clips { get; } = clips;

    /// <summary>Reads a compiled model; a damaged one throws <see cref="InvalidDataException"/>.</summary>
    public static Model Read(byte[] bytes, string name) => ModelFile.Read(bytes, name);

    public byte[] Write() => ModelFile.Write(this);

    /// <summary>Makes an object that looks and moves like the model.</summary>
    public SceneObject Create(SceneObject? parent = null)
    {
        var root = new SceneObject(Name, parent, active: false);
        AddTo(root);
        root.SetActive(true);
        return root;
    }

    /// <summary>Gives an object the model's bones, its skin and a player for its clips; the first clip starts by itself.</summary>
    public void AddTo(SceneObject root)
    {
        var transforms = new Transform[Bones.Length];
        for (var i = 0; i < transforms.Length; i++)
        {
            var bone = Bones[i];
            var thing = new SceneObject(bone.Name, bone.Parent < 0 ? root : transforms[bone.Parent].SceneObject) { Layer = root.Layer };
            transforms[i] = thing.Transform;
            transforms[i].LocalPosition = bone.Position;
            transforms[i].LocalEuler = bone.Euler;
        }
        var skin = root.GetOrAdd<SkinnedMeshRenderer>();
        skin.Mesh = Mesh;
        skin.Bones = transforms;
        if (Clips.Length == 0)
            return;
        var player = root.GetOrAdd<ClipPlayer>();
        player.Clips = Clips;
        player.DefaultClip = Clips[0];
        if (player.IsActive && player.PlayAutomatically)
            player.Play();
    }

    protected internal override void Free() => DestroyNow(Mesh);
}
