namespace Stage;

/// <summary>A part of a scene object. It wakes when its object is active for the first time, and dies with it.</summary>
public abstract class Component : StageObject
{
    private SceneObject? sceneObject;
    private bool enabled = true;

    /// <summary>The object that carries the component; still readable after destruction.</summary>
    public SceneObject SceneObject => sceneObject ?? throw new InvalidOperationException($"{GetType().Name} has no scene object yet");

    public Transform Transform => SceneObject.Transform;

    [NoTemplate]
    public override string Name
    {
        get => sceneObject?.Name ?? "";
        set => SceneObject.Name = value;
    }

    /// <summary>The component's own switch.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            if (sceneObject is { ActiveInHierarchy: true } && !IsDestroyed)
                ApplyState();
        }
    }

    /// <summary>Whether the component is at work: enabled, on an active object, and created.</summary>
    public bool IsActive { get; private set; }

    internal bool IsCreated { get; private set; }

    public T? Get<T>() where T : class => SceneObject.Get<T>();

    public T? GetInChildren<T>(bool includeInactive = false) where T : class => SceneObject.GetInChildren<T>(includeInactive);

    public T? GetInParents<T>(bool includeInactive = false) where T : class => SceneObject.GetInParents<T>(includeInactive);

    /// <summary>Once, when the object is active for the first time; template values are set, other components of the object exist.</summary>
    protected internal virtual void OnCreate() { }

    protected internal virtual void OnEnable() { }

    protected internal virtual void OnDisable() { }

    /// <summary>Once, when the component or its object is destroyed; only for components that had been created. It counts as gone by then.</summary>
    protected internal virtual void OnDestroy() { }

    /// <summary>The object or one of its ancestors has another parent.</summary>
    protected internal virtual void OnParentChanged() { }

    /// <summary>The size of the object's rectangle has changed.</summary>
    protected internal virtual void OnRectChanged() { }

    /// <summary>The animation has written values to the object in this frame.</summary>
    protected internal virtual void OnAnimated() { }

    internal void Attach(SceneObject owner) => sceneObject = owner;

    /// <summary>Creates, enables or disables the component as its object's state and its own switch ask.</summary>
    internal void ApplyState()
    {
        var shouldBeActive = enabled && !IsDestroyed && SceneObject.ActiveInHierarchy;
        // A component that is switched off is created all the same: its object is active, so others may call it.
        if (!IsCreated && SceneObject.ActiveInHierarchy && !IsDestroyed)
        {
            IsCreated = true;
            Guard.Run(this, static c => c.OnCreate());
            shouldBeActive = enabled && !IsDestroyed && SceneObject.ActiveInHierarchy;
        }
        if (!SceneObject.ActiveInHierarchy)
            Asleep();
        if (shouldBeActive == IsActive)
            return;
        IsActive = shouldBeActive;
        if (shouldBeActive)
        {
            Activated();
            Guard.Run(this, static c => c.OnEnable());
        }
        else
        {
            Deactivated();
            Guard.Run(this, static c => c.OnDisable());
        }
    }

    /// <summary>For the stage's own registers: before <see cref="OnEnable"/>.</summary>
    internal virtual void Activated() { }

    /// <summary>For the stage's own registers: before <see cref="OnDisable"/>.</summary>
    internal virtual void Deactivated() { }

    /// <summary>For what goes on while the component is only switched off: its object is inactive now, or it is destroyed.</summary>
    internal virtual void Asleep() { }

    internal override void Bury(bool atOnce)
    {
        if (this is Transform)
            throw new InvalidOperationException("a transform dies only with its object");
        sceneObject?.Remove(this);
        IsDestroyed = true;
        End();
        base.Bury(atOnce);
    }

    /// <summary>Tells a component that has been marked as destroyed; its object takes care of its lists.</summary>
    internal void End()
    {
        Asleep();
        if (IsActive)
        {
            IsActive = false;
            Deactivated();
            Guard.Run(this, static c => c.OnDisable());
        }
        if (IsCreated)
            Guard.Run(this, static c => c.OnDestroy());
    }
}
