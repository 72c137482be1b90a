using Stage;

namespace BrixGame;

/// <summary>Carries whatever others want to find again on an object, under keys of their own.</summary>
[ForScripts]
public sealed class ControllerExt : Behaviour
{
    private readonly Dictionary<object, object?> paramDic = [];

    public void addParam(object key, object? value) => paramDic[key] = value;

    public object? getParam(object key) => paramDic.GetValueOrDefault(key);

    public void Clear() => paramDic.Clear();
}
