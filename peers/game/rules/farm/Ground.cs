using BrixGame;

namespace Peers.Game.Rules;

/// <summary>
/// Where buildings can stand. The map consists of diamonds in rows, every other row shifted by half of one. A building covers
/// its left corner and what lies up and down to the right of it.
/// </summary>
public sealed class Ground(LandRules land)
{
    /// <summary>The cells that a building covers.</summary>
    public static IEnumerable<(int X, int Y)> Cells(int x, int y, int width, int height)
    {
        for (int up = 0; up < width; up++)
        {
            (int baseX, int baseY) = (Right(x, y, up), y - up);
            for (int down = 0; down < height; down++)
                yield return (Right(baseX, baseY, down), baseY + down);
        }
    }

    /// <summary>Whether a building of this kind can stand here; the one that is being moved is no obstacle to itself.</summary>
    public bool IsFree(Farm farm, ConfBuildingBasics kind, int x, int y, Building? moved = null)
    {
        HashSet<(int, int)> wanted = [.. Cells(x, y, kind.Width, kind.Heigh)];
        if (!wanted.All(cell => land.IsFree(farm, cell)))
            return false;

        foreach (Building other in farm.Buildings)
        {
            if (other != moved && ConfBuildingBasics.Get(other.Sn) is { } otherKind && wanted.Overlaps(Cells(other.X, other.Y, otherKind.Width, otherKind.Heigh)))
                return false;
        }
        return true;
    }

    /// <summary>The column of the cell so many steps up or down to the right.</summary>
    private static int Right(int x, int y, int steps) => (y & 1) == 0 ? x + (steps >> 1) : x + ((steps + 1) >> 1);
}
