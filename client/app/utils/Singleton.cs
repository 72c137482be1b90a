using BrixGame;

namespace Utils;

/// <summary>Gives a class one shared instance, made on first use.</summary>
[ForScripts]
public abstract class Singleton<T>
    where T : Singleton<T>, new()
{
    private static T? _instance;

    public static T Instance => _instance ??= new T();

    /// <summary>Forgets the shared instance: the next use makes a new one.</summary>
    public virtual void Destroy() => _instance = null;
}
