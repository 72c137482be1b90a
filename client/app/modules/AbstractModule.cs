using BrixGame;

namespace Utils;

/// <summary>A module that does nothing yet. It starts enabled.</summary>
[ForScripts]
public abstract class AbstractModule : IModule
{
    private bool _enable = true;

    public virtual void Start()
    {
    }

    public virtual void Update()
    {
    }

    public virtual void Dispose()
    {
    }

    public virtual void LateUpdate()
    {
    }

    public virtual bool Enable
    {
        get => _enable;
        protected set
        {
            if (value != _enable)
                setEnable(value);
        }
    }

    /// <summary>Called only when the flag really changes.</summary>
    protected virtual void setEnable(bool value) => _enable = value;
}
