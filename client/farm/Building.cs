namespace BrixGame;

/// <summary>A building on the farm.</summary>
public class Building
{
    /// <summary>The buildings of the farm that is shown, by object id.</summary>
    public static readonly Dictionary<long, Building> buildDic = [];

    public static Building? FromIdGetBuilding(long id) => buildDic.GetValueOrDefault(id);

    /// <summary>Takes every building off the farm.</summary>
    public static void ClearAllBuilding()
    {
        Events.Building.ClearAllBuilding.SafeInvoke();
        buildDic.Clear();
    }
}
