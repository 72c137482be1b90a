using Utils;

namespace BrixGame.Events;

/// <summary>The animals of the farm and their red point.</summary>
[ForScripts]
public static class AnimalBuildEvent
{
    public static SafeFunc<object?> GetAllAnimalList;
    public static SafeFunc<bool> GetIsShowRedPoint;
}
