using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Finds what a finger means in a crowded scene: of several things one behind the other, the most important.</summary>
internal sealed class ScenePicker
{
    private readonly List<Camera> cameras = [];
    private readonly List<RayHit> hits = [];
    private List<Camera> controlCameras = [];
    private int controlLayers;

    /// <summary>Layers of things that can be picked, a bit each.</summary>
    public int PickableLayers { get; set; } = -1;

    /// <summary>Where several things lie under the finger, the first of these layers that has one of them wins.</summary>
    public IReadOnlyList<int> PriorityLayer { get; set; } = [];

    /// <summary>Adds a camera whose picture can be touched. They are asked in the order in which they came.</summary>
    public void Add(Camera camera)
    {
        // Every scene brings its own, and nobody takes that of the last one back.
        cameras.RemoveAll(static known => !known);
        if (!cameras.Contains(camera))
            cameras.Add(camera);
    }

    public void Remove(Camera camera) => cameras.Remove(camera);

    /// <summary>Names the cameras and layers of controls that are no widgets, but things with colliders.</summary>
    public void SetUpControls(IEnumerable<Camera> shownBy, int layers) => (controlCameras, controlLayers) = ([.. shownBy], layers);

    /// <summary>Whether such a control lies at a place of the screen.</summary>
    public bool IsOverControl(Vector2 place)
    {
        foreach (var camera in controlCameras)
        {
            if (camera.IsActive && Physics.Cast(camera.ScreenRay(place), out _, mask: controlLayers))
                return true;
        }

        return false;
    }

    /// <summary>Writes into the gesture what lies at its place.</summary>
    public void Pick(TouchGesture gesture)
    {
        (gesture.PickedCamera, gesture.PickedObject, gesture.ClickPoint, gesture.IsUICamera) = (null, null, Vector3.Zero, false);
        foreach (var camera in cameras)
        {
            if (!camera || !camera.IsActive || Find(camera.ScreenRay(gesture.Position)) is not { } hit)
                continue;

            (gesture.PickedCamera, gesture.PickedObject, gesture.ClickPoint) = (camera, hit.SceneObject, hit.Point);
            gesture.IsUICamera = controlCameras.Contains(camera);
            return;
        }
    }

    private RayHit? Find(Ray ray)
    {
        Physics.CastAll(ray, hits, mask: PickableLayers);
        hits.RemoveAll(static hit => !Covers(hit, isSeen: false));
        if (hits.Count == 1)
            return hits[0];

        // Of pictures that overlap, the one that is seen there is meant, be it behind the gaps of another.
        return FirstOf(areSeen: true) ?? FirstOf(areSeen: false);
    }

    private RayHit? FirstOf(bool areSeen)
    {
        foreach (var layer in PriorityLayer)
        {
            foreach (var hit in hits)
            {
                if (hit.SceneObject.Layer == layer && (!areSeen || Covers(hit, isSeen: true)))
                    return hit;
            }
        }

        return null;
    }

    /// <summary>Whether a thing's picture has something at the place, or at least surrounds it. What is no picture fills its box.</summary>
    private static bool Covers(in RayHit hit, bool isSeen)
    {
        if (hit.SceneObject.Get<SpriteRenderer>()?.Sprite is not { } sprite)
            return true;

        var point = hit.SceneObject.Transform.ToLocalPoint(hit.Point);
        var place = new Vector2(point.X, point.Y);
        return isSeen ? sprite.IsSeenAt(place) : sprite.Surrounds(place);
    }
}
