using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Makes an effect and flies it from one place to another, along an arc upwards and one to the side.</summary>
public sealed class BrixEntityEffectMove : BrixTimedMover
{
    private float mCurTime;
    private Entity? mEffect;
    private Arc height;
    private Arc sideways;
    private Vector3 mHorizontalVector;

    public string EffectName { get; set; } = "";

    public Vector3 StartPos { get; set; }

    public Vector3 EndPos { get; set; }

    /// <summary>Seconds of flight.</summary>
    public float MaxTime { get; set; }

    /// <summary>Seconds that the effect rests at the end.</summary>
    public float DestructionDelay { get; set; }

    /// <summary>The top of the arc as a share of the distance. With an arc, the effect lands at the height of its start.</summary>
    public float HeightRatio { get; set; }

    /// <summary>How far the effect swerves to the right, as a share of the distance.</summary>
    public float HorizontalRatio { get; set; }

    public void StartMove(float speed)
    {
        var scene = Entity?.World ?? BrixRoot.SceneImp;
        MaxTime /= speed;
        mEffect = (Entity)scene.AddEffect(EffectName, StartPos, Quaternion.Identity, 1, DestructionDelay + MaxTime);
        mEffect.SetSpeed(speed);

        var way = EndPos - StartPos;
        height = Arc.Through(way.Length() * HeightRatio, MaxTime);
        sideways = Arc.Through(way.Length() * HorizontalRatio, MaxTime);
        mHorizontalVector = Vector3.Cross(Vector3.UnitY, way.Unit());
        mEffect.Load();
    }

    public override void Pause()
    {
        base.Pause();
        mEffect?.Pause();
    }

    public override void Restart()
    {
        base.Restart();
        mEffect?.Restart();
    }

    public override void Update()
    {
        var time = MathF.Min(mCurTime, MaxTime);
        LifeOver |= mCurTime > MaxTime + DestructionDelay;
        mCurTime += Time.Delta;
        if (StartPos == EndPos || mEffect is null)
            return;

        var place = Vector3.Lerp(StartPos, EndPos, Share(time, MaxTime));
        if (float.IsNaN(place.LengthSquared()))
        {
            LifeOver = true;
            return;
        }

        if (HeightRatio != 0)
            place.Y = StartPos.Y + height.At(time);

        place += mHorizontalVector * sideways.At(time);
        if (place.EqualsVector3(mEffect.Position))
            return;

        mEffect.Orientation = place - mEffect.Position;
        mEffect.Position = place;
    }

    public override void OnDestroy()
    {
        mEffect?.Destroy();
        mEffect = null;
    }

    /// <summary>The offset of something that is thrown and comes back.</summary>
    private readonly record struct Arc(float Speed, float Accelerate)
    {
        public static Arc Through(float peak, float duration) => duration > 0 ? new Arc(4 * peak / duration, -8 * peak / (duration * duration)) : default;

        public float At(float time) => Speed * time + Accelerate * time * time / 2;
    }
}
