namespace Utils;

/// <summary>The engine's pool under the name that the game uses.</summary>
public class MemoryPool<T>(int maxSize) : BrixEngine.Implement.MemoryPool<T>(maxSize)
    where T : class;
