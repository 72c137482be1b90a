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
    private Vector3 mStartPos;
    private float mLastShiftY;

    /// <summary>The walker's count of steps when the shake began.</summary>
    private int firstStep;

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

    private BrixEntityMoveTo? Walker => Entity!.GetComponent<BrixEntityMoveTo>();

    /// <summary>Its height without the shake. Who is carried goes up and down with what carries him.</summary>
    private float RestHeight => Entity!.Parent is null ? mStartPos.Y : Entity.Position.Y - mLastShiftY;

    public void StartShake()
    {
        velociy = pull = time = mLastShiftY = 0;
        (accel, mStartPos, firstStep) = (Force, Entity!.Position, Walker?.Steps ?? 0);

        // Begun during another shake, it would put the entity down in mid-air.
        if (Entity.GetComponent<BrixEntityShake>() is { } earlier)
            (mStartPos, firstStep) = (earlier.mStartPos, earlier.firstStep);
    }

    public void DoGravityMode(float time)
    {
        var rest = RestHeight;
        mLastShiftY = MathF.Max(0, InitialSpeed * time - Gravity * time * time / 2);
        SetHeight(rest + mLastShiftY);
    }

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
        // Who has walked on meanwhile stands on other ground.
        if (Walker is { } walker && walker.Steps != firstStep)
            walker.setActorPos(Entity!.Position);
        else
            SetHeight(RestHeight);
    }

    private void Swing(float step)
    {
        var speed = velociy + step * accel;
        pull += step * speed;
        accel = -Spring * pull;
        velociy = speed * MathF.Max(0, 1 - step * Attenuation);
        // Only its own share of the height is exchanged: others may move the entity meanwhile.
        SetHeight(Entity!.Position.Y - mLastShiftY + pull);
        mLastShiftY = pull;
    }

    private void SetHeight(float height) => Entity!.Position = Entity.Position with { Y = height };
}
