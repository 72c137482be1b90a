using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Cuts off particles too: it tells its rectangle to those materials below it that have "_MinX" to "_MaxY".</summary>
public class UIMask : RectClip
{
    private static readonly int minX = ShaderProperty.Number("_MinX"), maxX = ShaderProperty.Number("_MaxX");
    private static readonly int minY = ShaderProperty.Number("_MinY"), maxY = ShaderProperty.Number("_MaxY");

    /// <summary>Mark the corners; made unless the template has them.</summary>
    public RectTransform? leftBottom, rightTop;

    private readonly List<ParticleSystem> systems = [];
    private bool m_bDirty;
    private int sentVersion;

    /// <summary>Has the rectangle told at the end of the frame.</summary>
    public void RefreshRange() => m_bDirty = true;

    public void RefreshParticleRange()
    {
        if (!leftBottom || !rightTop)
            return;
        var (min, max) = (leftBottom!.Position, rightTop!.Position);
        sentVersion = Transform.Version;
        SceneObject.GetAllInChildren(systems, includeInactive: true);
        foreach (var system in systems)
        {
            if (system.SharedMaterial?.Has(minX) != true)
                continue;
            var material = system.Material!;
            material.Set(minX, min.X);
            material.Set(maxX, max.X);
            material.Set(minY, min.Y);
            material.Set(maxY, max.Y);
        }

        systems.Clear();
    }

    /// <summary>Makes the marker of a corner.</summary>
    public RectTransform CreateChild(string name, float anchorMinX, float anchorMinY, float anchorMaxX, float anchorMaxY)
    {
        var marker = new SceneObject(name, SceneObject, rect: true);
        marker.Add<LayoutElement>().IgnoresLayout = true;
        marker.Rect!.SetAnchors(new Vector2(anchorMinX, anchorMinY), new Vector2(anchorMaxX, anchorMaxY));
        marker.Rect.SizeDelta = Vector2.One;
        return marker.Rect;
    }

    protected override void OnStart()
    {
        leftBottom ??= SceneObject.Child("_leftBottom")?.Rect ?? CreateChild("_leftBottom", 0, 0, 0, 0);
        rightTop ??= SceneObject.Child("_rightTop")?.Rect ?? CreateChild("_rightTop", 1, 1, 1, 1);
        RefreshParticleRange();
    }

    protected override void OnRectChanged() => RefreshRange();

    protected override void OnLateUpdate()
    {
        // A window that pops up or slides in takes its mask along.
        if (!m_bDirty && sentVersion == Transform.Version)
            return;
        m_bDirty = false;
        RefreshParticleRange();
    }
}
