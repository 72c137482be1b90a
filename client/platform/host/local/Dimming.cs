/*
 * Draws the picture of the last camera without a target through a dark material for as long as the
 * component sits on that camera.
 */
using Stage;

namespace BrixGame;

/// <summary>Darkens the window while nobody touches it, as a phone darkens its screen.</summary>
public sealed class Dimming : Component, IImageEffect
{
    private static readonly Color dark = new(0.45f, 0.45f, 0.5f);

    private Material? material;

    public static void Set(bool isDark)
    {
        var camera = Camera.All.LastOrDefault(static c => !c.Target);
        if (camera is null)
            return;
        // Old ones go first, from whichever camera holds them, so that calling twice with true
        // does not darken twice, and false leaves none.
        foreach (var other in Camera.All)
            if (other.Get<Dimming>() is { } old)
                Destroy(old);
        if (isDark)
            camera.SceneObject.Add<Dimming>();
    }

    public void Apply(RenderTexture source, RenderTexture target)
    {
        material ??= new Material(StandardMaterials.Copy) { Color = dark };
        Rendering.Copy(source, target, material);
    }

    protected override void OnDestroy() => Destroy(material);
}
