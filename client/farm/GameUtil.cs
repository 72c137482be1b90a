namespace BrixGame;

/// <summary>Small rules of the game that many of its parts share.</summary>
[ForScripts]
public static partial class GameUtil
{
    /// <summary>Tells the player that a feature is still closed.</summary>
    /// <param name="sn">How it is told.</param>
    public static void ShowFunOpenTips(int sn, string param) => ShowFunOpenTips(ConfOpenType.Get(sn), param);

    public static void ShowFunOpenTips(ConfOpenType? row, string param)
    {
        if (row is null)
            return;

        var text = LocaleMod.GetStringFromTable(row.Tooltip, param);
        if (row.type == 3)
            Functions.UI.ShowUI("UI-FunOpen", $"{row.TesourceName}|{text}");
        else if (row.type == 1)
            Events.UITips.ShowTextTipsinCenter.SafeInvoke(text);
    }
}
