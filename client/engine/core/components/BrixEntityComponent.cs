namespace BrixEngine.Implement;

/// <summary>A component that belongs to an <see cref="BrixEngine.Entity"/>.</summary>
public abstract class BrixEntityComponent : BrixBaseComponent
{
    /// <summary>The owner; none when it is no entity.</summary>
    public Entity? Entity => Owner as Entity;

    /// <summary>The entity's component of the type, made when it is missing.</summary>
    public static T Add<T>(Entity entity)
        where T : BrixBaseComponent, new() => ComponentObject.Add<T>(entity);

    /// <summary>Switches a component of the entity. Switching on makes it when it is missing.</summary>
    public static void EnableComponent<T>(Entity entity, bool bEnable)
        where T : BrixBaseComponent, new() => entity.EnableComponent<T>(bEnable);

    /// <summary>The entity's scene object has been loaded.</summary>
    public virtual void OnLoadSceneObject()
    {
    }
}
