namespace BrixEngine.Implement;

/// <summary>A part of a <see cref="ComponentObject"/>.</summary>
public abstract class BrixBaseComponent
{
    private bool mEnable = true;

    /// <summary>The object that the component belongs to, set when it is attached.</summary>
    public ComponentObject? Owner { get; set; }

    /// <summary>When set, the owner drops the component at its next update.</summary>
    public bool LifeOver { get; set; }

    public bool Enable
    {
        get => mEnable;
        set => SetEnable(value);
    }

    public void SetEnable(bool bEnable)
    {
        if (bEnable == mEnable)
            return;

        mEnable = bEnable;
        if (bEnable)
            OnEnabled();
        else
            OnDisabled();
    }

    public virtual void Update()
    {
    }

    public virtual void Start()
    {
    }

    /// <summary>Called when the component's life is over or its owner is destroyed, not when it is only taken off.</summary>
    public virtual void OnDestroy()
    {
    }

    public virtual void OnEnabled()
    {
    }

    public virtual void OnDisabled()
    {
    }
}
