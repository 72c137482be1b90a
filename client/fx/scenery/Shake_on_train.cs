using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>Beside the camera's rig: bumps and sways it like a carriage on rails. It counts in frames, not in seconds.</summary>
[ForScripts]
public sealed class Shake_on_train : Behaviour
{
    public bool shake_y = true;
    public float shake_y_swing = 0.4f;
    public float shake_y_frequency = 0.8f;
    public bool shake_x = true;
    public float shake_x_maxswing = 8;
    public float shake_x_frequency = 0.02f;

    /// <summary>The share of the long cycle in which it sways; for the rest it holds still.</summary>
    public float shake_x_percent = 0.5f;

    /// <summary>How far each sway takes the long cycle on.</summary>
    public float shake_x_min_step = 0.05f, shake_x_max_step = 0.1f;

    private CameraControl? cc;
    private float shakeLoop_y;
    private float shake_x_left, shake_x_right;
    private float shakeLoop_x, shakeLoop_xx;
    private float shake_x_preoffset;

    protected override void OnStart()
    {
        cc = Get<CameraControl>();
        if (cc is null)
            Log.Info("No CameraControl found!!!");

        shake_x_right = NextSwing();
    }

    protected override void OnUpdate()
    {
        shakeLoop_y += shake_y_frequency;
        if (shakeLoop_y >= MathF.PI)
            shakeLoop_y -= MathF.PI;

        shakeLoop_x += shake_x_frequency;
        if (shakeLoop_x >= 1)
            BeginSway();

        if (shakeLoop_xx <= shake_x_percent)
            shake_x_preoffset = float.Lerp(shake_x_left, shake_x_right, shakeLoop_x);

        cc?.offSetAdjust = new Vector3(shake_x ? shake_x_preoffset : 0, shake_y ? shake_y_swing * MathF.Sin(shakeLoop_y) : 0, 0);
    }

    private void BeginSway()
    {
        shakeLoop_xx += Chance.Between(shake_x_min_step, shake_x_max_step);
        if (shakeLoop_xx > 1)
            shakeLoop_xx -= 1;

        shakeLoop_x -= 1;
        if (shakeLoop_xx < shake_x_percent)
            (shake_x_left, shake_x_right) = (shake_x_right, NextSwing());
    }

    private float NextSwing() => Chance.Between(-0.75f * shake_x_maxswing, shake_x_maxswing);
}
