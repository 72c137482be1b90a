using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Lets the land on the loading screen live: its clouds drift, the sails of its mill turn.</summary>
public sealed class LoadingPicture : Behaviour
{
    private const float TurnDegrees = -34;
    private const float DriftUnits = 14;

    public SceneObject? Sails;
    public SceneObject[] Clouds = [];

    protected override void OnUpdate()
    {
        if (Sails)
            Sails!.Transform.Turn(new Vector3(0, 0, TurnDegrees * Time.Delta));
        for (var i = 0; i < Clouds.Length; i++)
            Drift(Clouds[i].Rect!, DriftUnits * (1 + i * 0.4f) * Time.Delta);
    }

    /// <summary>A cloud that leaves on the right comes back on the left.</summary>
    private static void Drift(RectTransform cloud, float step)
    {
        var sky = cloud.Parent is RectTransform parent ? parent.Rect : default;
        var place = cloud.AnchoredPosition + new Vector2(step, 0);
        var reach = (sky.Width + cloud.Rect.Width) / 2;
        cloud.AnchoredPosition = place.X > reach ? place with { X = -reach } : place;
    }
}
