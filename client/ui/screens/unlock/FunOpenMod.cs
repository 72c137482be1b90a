namespace BrixGame;

/// <summary>The features that the player has unlocked, and the buttons that lead to any.</summary>
[ForScripts]
public static class FunOpenMod
{
    private static readonly HashSet<int> OpenFunDic = [];
    private static readonly HashSet<FunOpenButton> HashSetCom = [];

    /// <summary>Takes all unlocked features, as they are told after the login.</summary>
    public static void InitData(List<int>? openList)
    {
        if (openList is null)
            return;

        OpenFunDic.Clear();
        OpenFun(openList);
    }

    /// <summary>Adds features that were just unlocked.</summary>
    public static void OpenFun(List<int>? openList)
    {
        if (openList is null)
            return;

        OpenFunDic.UnionWith(openList);
        foreach (var button in HashSetCom.ToArray())
            button.ReCheckOpenState();
    }

    internal static bool IsOpen(int sn) => OpenFunDic.Contains(sn);

    internal static void Add(FunOpenButton button) => HashSetCom.Add(button);

    internal static void Remove(FunOpenButton button) => HashSetCom.Remove(button);
}
