using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>Fades all that its object shows, and switches it off once it cannot be seen.</summary>
[ForScripts]
public sealed class AlphaControl : Behaviour
{
    private static readonly int mAlphaID = ShaderProperty.Number("_Alpha");

    /// <summary>The share of the remaining way that a second covers.</summary>
    public float mFadeSpeed = 1;

    /// <summary>The opacity to which it fades.</summary>
    public float mAlpha = 1;

    /// <summary>So near the end, the fade is over.</summary>
    public float mDelta = 0.01f;

    /// <summary>All that it has written to: a material that lies under an effect for a while must come back as opaque as the figure is by then.</summary>
    private readonly HashSet<Material> faded = [];
    private float mCurAlpha = 1;
    private List<Renderer> mRenders = [];

    /// <summary>Begins a fade; the present opacity ends one.</summary>
    public float Alpha
    {
        set
        {
            if (IsDestroyed)
                return;

            Enabled = value != mCurAlpha;
            if (Enabled)
                mAlpha = value;
        }
    }

    /// <summary>The opacity of the first material that has one.</summary>
    public float GetCurAlpha()
    {
        foreach (var renderer in mRenders)
        {
            if (renderer.SharedMaterial is { } material && material.Has(mAlphaID))
                return material.GetFloat(mAlphaID);
        }

        return 1;
    }

    protected override void OnCreate()
    {
        mRenders = SceneObject.GetAllInChildren<Renderer>();
        mCurAlpha = GetCurAlpha();
    }

    protected override void OnUpdate()
    {
        if (MathF.Abs(mCurAlpha - mAlpha) > mDelta)
            Show(float.Lerp(GetCurAlpha(), mAlpha, Math.Clamp(mFadeSpeed * Time.Delta, 0, 1)));
        if (MathF.Abs(mCurAlpha - mAlpha) > mDelta)
            return;

        mCurAlpha = mAlpha;
        if (mAlpha == 0)
            mRenders.ForEach(static renderer => renderer.Enabled = false);
        Enabled = false;
    }

    private void Show(float alpha)
    {
        mCurAlpha = alpha;
        foreach (var renderer in mRenders)
        {
            renderer.Enabled = true;
            if (renderer.SharedMaterial?.Has(mAlphaID) == true)
                faded.Add(renderer.Material!);
        }

        faded.RemoveWhere(static material => material.IsDestroyed);
        foreach (var material in faded)
            material.Set(mAlphaID, alpha);
    }
}
