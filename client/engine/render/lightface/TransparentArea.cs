using System.Numerics;
using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>An endlessly high box. While the hero stands in it, one sees through all that hangs below its object: a roof, a crown, a wall.</summary>
[ForScripts]
public sealed class TransparentArea : Behaviour
{
    /// <summary>The middle of the box, from the object's place.</summary>
    public Vector3 offset;

    public Vector3 size;

    private SeeThroughLooks Looks => field ??= new SeeThroughLooks(SceneObject);

    public void UpdateTransparent(Transform? hero)
    {
        if (!hero)
            return;

        if (IsInArea(hero!.Position))
            ToTransparent();
        else
            ToSolid();
    }

    public bool IsInArea(Vector3 position) => SeeThroughLooks.IsInBox(Transform.Position + offset, size, position);

    public void ToTransparent() => Looks.Show(transparent: true);

    public void ToSolid() => Looks.Show(transparent: false);

    protected override void OnStart()
    {
        if (Shader.Find("Brix/Lightmap Transparent") is { } shader)
            Looks.Prepare(shader);
    }

    protected override void OnDestroy() => Looks.Release();
}
