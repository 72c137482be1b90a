namespace BrixGame;

/// <summary>Reads the limits of buildings, which not all of them have.</summary>
internal static class BuildingLimits
{
    private static readonly HashSet<(int Sn, string Column)> reported = [];

    /// <summary>The first value of a column: that of the lowest level. 0 where the table has none, with a word in the log.</summary>
    public static int First(this ConfBuildingLimit? limit, string column, Func<ConfBuildingLimit, int[]> read)
    {
        if (limit is null)
            return 0;

        if (read(limit) is [var first, ..])
            return first;

        if (reported.Add((limit.sn, column)))
            ConfigUtil.LogWarning($"{nameof(ConfBuildingLimit)} {limit.sn} has no {column}");
        return 0;
    }
}
