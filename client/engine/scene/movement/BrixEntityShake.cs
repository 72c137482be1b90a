using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Bounces an entity on a spring, or lets it hop, and puts it back on its height.</summary>
public sealed class BrixEntityShake : BrixTimedMover
{
    /// <summary>Longer steps would make the spring fly apart.</summary>
    private const float fMaxDT = 1 / 33f;

    private float pull;
    private float velociy;
    private float accel;
    private float time;
    private float mLastShiftY;
    private Stand stand = new();

    /// <summary>The acceleration of the first moment.</summary>
    public float Force { get; set; } = 60;

    public float Spring { get; set; } = 250;

    public float Attenuation { get; set; } = 30;

    public float Timescale { get; set; } = 1;

    /// <summary>Whether it is one hop, by <see cref="InitialSpeed"/> and <see cref="Gravity"/>.</summary>
    public bool GravityMode { get; set; }

    public float InitialSpeed { get; set; }

    public float Gravity { get; set; }

    /// <summary>Seconds until it ends.</summary>
    public float ExistTime { get; set; } = 1;

    public Transform? Target { get; set; }

    public void StartShake()
    {
        stand = Entity!.GetComponent<BrixEntityShake>()?.stand ?? stand;
        (velociy, pull, time, accel) = (0, 0, 0, Force);
        Lift(0);
    }

    public void DoGravityMode(float time) => Lift(MathF.Max(0, InitialSpeed * time - Gravity * time * time / 2));

    public override void Update()
    {
        if (ExistTime < time)
        {
            LifeOver = true;
            return;
        }

        var step = MathF.Min(Time.Delta * Timescale, fMaxDT);
        time += step;
        if (GravityMode)
            DoGravityMode(time);
        else
            Swing(step);
    }

    public override void OnDestroy()
    {
        LifeOver = true;
        base.OnDestroy();
        Lift(0);
    }

    private void Swing(float step)
    {
        var speed = velociy + step * accel;
        pull += step * speed;
        accel = -Spring * pull;
        velociy = speed * MathF.Max(0, 1 - step * Attenuation);
        Lift(pull);
    }

    /// <summary>Replaces only its own share of the height: others may move the entity meanwhile, or shake it as well.</summary>
    private void Lift(float shift)
    {
        mLastShiftY = shift;
        if (Entity is not { IsLoaded: true, Transform: var transform })
            return;

        // Whoever was put on another height since, as with every step that he walks, has nothing of the shakes left in it.
        var place = transform.LocalPosition;
        if (place != stand.Place)
            stand.Rest = place.Y == stand.Place.Y ? place with { Y = stand.Rest.Y } : place;

        var lift = Vector3.Zero;
        for (var i = 0; i < Entity.GetComponentCount(); i++)
            lift.Y += (Entity.GetComponentByIndex(i) as BrixEntityShake)?.mLastShiftY ?? 0;

        // Counted from the rest each time, and within the vehicle: no error adds up, however that turns.
        transform.LocalPosition = stand.Place = stand.Rest + (transform.Parent is { } vehicle ? Vector3.TransformNormal(lift, vehicle.WorldToLocal) : lift);
    }

    /// <summary>Where the shakes of an entity have left it within its parent, and where it is without them.</summary>
    private sealed class Stand
    {
        public Vector3 Place, Rest;
    }
}
