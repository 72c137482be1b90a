using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>Lets a picture that covers the whole screen dissolve within two seconds.</summary>
public sealed class DissolveMod : BrixModule
{
    /// <summary>In seconds.</summary>
    private const float DissolveTime = 2;

    private static readonly Color color1 = new(0, 57 / 255f, 136 / 255f);
    private static readonly Color color2 = new(142 / 255f, 208 / 255f, 1);

    private Dissolve? effect;
    private float dissolveStartTime;

    public override void Start() => Enable = false;

    /// <summary>Covers the screen with the picture and begins. Nothing happens while another one dissolves.</summary>
    public void StartDissolve(Texture texture)
    {
        if (effect || FrameMgr.Instance.UICamera is not { } camera)
            return;

        effect = camera.SceneObject.Add<Dissolve>();
        (effect.DissolveTexture, effect.dissolveColor, effect.dissolveColor2, effect.amount) = (texture, color1, color2, 0);
        dissolveStartTime = BrixRootCore.RealTime.RealTime;
        Enable = true;
    }

    public override void Update()
    {
        if (!effect)
            return;

        effect!.amount = (BrixRootCore.RealTime.RealTime - dissolveStartTime) / DissolveTime;
        if (effect.amount < 1)
            return;

        StageObject.Destroy(effect);
        Enable = false;
    }
}
