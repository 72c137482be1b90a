using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Lets a cloud's sprite drift from one place to another, fading in at the one and out at the other.</summary>
public sealed class CloudsMove : Behaviour
{
    public Vector3 MoveToPos, MoveFromPos;

    /// <summary>Seconds for the way, and for each fade.</summary>
    public float TotalTime = 5, AlphaTime = 1;

    public MoveStyle moveStyle = MoveStyle.Loop;

    private SpriteRenderer? sprite;
    private float runTime;

    public enum MoveStyle
    {
        PingPong,
        Loop,
    }

    public void SetStartToCurrentValue() => MoveFromPos = Transform.Position;

    public void SetEndToCurrentValue() => MoveToPos = Transform.Position;

    protected override void OnCreate() => sprite = Get<SpriteRenderer>();

    protected override void OnUpdate()
    {
        runTime += Time.Delta;
        Transform.Position = Vector3.Lerp(MoveFromPos, MoveToPos, TotalTime > 0 ? runTime / TotalTime : 1);
        if (runTime >= TotalTime)
        {
            runTime = 0;
            if (moveStyle == MoveStyle.PingPong)
                (MoveFromPos, MoveToPos) = (MoveToPos, MoveFromPos);
        }

        var alpha = runTime > TotalTime - AlphaTime ? (TotalTime - runTime) / AlphaTime : runTime < AlphaTime ? runTime / AlphaTime : 1;
        sprite?.Color = Color.White with { A = alpha };
    }
}
