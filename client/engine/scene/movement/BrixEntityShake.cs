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
        velociy = pull = time = mLastShiftY = 0;
        (accel, mStartPos) = (Force, Entity!.Position);

        // Begun during another shake, it would put the entity down in mid-air.
        if (Entity.GetComponent<BrixEntityShake>() is { } earlier)
            mStartPos = earlier.mStartPos;
    }

    public void DoGravityMode(float time) => SetHeight(mStartPos.Y + MathF.Max(0, InitialSpeed * time - Gravity * time * time / 2));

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
        if (Entity!.Position.Flat() != mStartPos.Flat() && Entity.GetComponent<BrixEntityMoveTo>() is { } walker)
            walker.setActorPos(Entity.Position);
        else
            SetHeight(mStartPos.Y);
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
