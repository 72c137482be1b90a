/*
 * Changes the looks to transparent copies and drives their factor from a clock that OnUpdate
 * advances. Nothing here calls UpdateTransparent: its caller passes the hero in and must go on
 * doing so, since the fades and the return to solid happen only there. On entry the copies appear
 * at once and the factor falls from 1 to 0; on leaving it rises again, and only then do the solid
 * looks return.
 */
using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>An endlessly high box, like <see cref="TransparentArea"/>: what hangs below its object fades out when the hero enters, and in when he leaves.</summary>
[ForScripts]
public sealed class TransparentAreaX2 : Behaviour
{
    /// <summary>Seconds of a fade.</summary>
    private const float time = 0.1f;

    private static readonly int transFactor = ShaderProperty.Number("_transFactor");

    /// <summary>The middle of the box, from the object's place.</summary>
    public Vector3 offset;

    public Vector3 size;

    private float curtime;
    private bool isWaitTransparent;

    private SeeThroughLooks Looks => field ??= new SeeThroughLooks(SceneObject);

    public void UpdateTransparent(Transform? hero)
    {
        if (!hero)
            return;

        var isInside = IsInArea(hero!.Position);
        if (isInside && !Looks.IsTransparent)
        {
            ToTransparent();
            curtime = 0;
        }
        else if (!isInside && Looks.IsTransparent && !isWaitTransparent)
        {
            (isWaitTransparent, curtime) = (true, 0);
        }

        // A hero who comes back during the fade in does not stop it; it runs to its end first.
        if (isWaitTransparent && curtime > time)
        {
            ToSolid();
            isWaitTransparent = false;
        }

        if (Looks.IsTransparent)
            Fade(Math.Clamp(curtime / time, 0, 1));
    }

    public bool IsInArea(Vector3 pos) => SeeThroughLooks.IsInBox(Transform.Position + offset, size, pos);

    protected override void OnStart()
    {
        if (Shader.Find(TransparentObject.ShaderName) is { } shader)
            Looks.Prepare(shader);
    }

    protected override void OnUpdate() => curtime += Time.Delta;

    protected override void OnDestroy() => Looks.Release();

    private void ToTransparent() => Looks.Show(transparent: true);

    private void ToSolid() => Looks.Show(transparent: false);

    private void Fade(float share)
    {
        // With curtime at 0.025 the share is 0.25: the factor is 0.75 on the way out and 0.25 on
        // the way in.
        foreach (var material in Looks.Copies)
            material.Set(transFactor, isWaitTransparent ? share : 1 - share);
    }
}
