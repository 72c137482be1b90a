namespace Builder.Sprites;

/// <summary>Places rectangles on pages: each as low as it fits, the highest first.</summary>
public static class SheetPacker
{
    /// <summary>Free pixels around each rectangle.</summary>
    public const int Padding = 2;

    public const int PageSize = 2048;

    /// <summary>Answers for each size its page and its upper left corner, the padding not included.</summary>
    public static (int Page, int X, int Y)[] Pack(IReadOnlyList<(int Width, int Height)> sizes)
    {
        var places = new (int, int, int)[sizes.Count];
        var pages = new List<Skyline>();
        foreach (var i in Enumerable.Range(0, sizes.Count).OrderByDescending(i => sizes[i].Height).ThenByDescending(i => sizes[i].Width))
        {
            var (width, height) = (sizes[i].Width + 2 * Padding, sizes[i].Height + 2 * Padding);
            var page = 0;
            (int X, int Y)? at;
            while ((at = (page < pages.Count ? pages[page] : Open()).Place(width, height)) is null)
                page++;
            places[i] = (page, at.Value.X + Padding, at.Value.Y + Padding);
        }
        return places;

        Skyline Open()
        {
            // Small sheets get small pages.
            var area = sizes.Sum(static s => (s.Width + 2 * Padding) * (s.Height + 2 * Padding));
            var width = 128;
            while (width < PageSize && (width * width < area * 1.1 || width < sizes.Max(static s => s.Width + 2 * Padding)))
                width *= 2;
            pages.Add(new Skyline(width));
            return pages[^1];
        }
    }

    /// <summary>The upper edge of what lies on a page, column by column.</summary>
    private sealed class Skyline(int width)
    {
        private readonly int[] heights = new int[width];

        public (int X, int Y)? Place(int wide, int high)
        {
            var best = (X: -1, Y: PageSize - high + 1);
            for (var x = 0; x + wide <= heights.Length; x += 2)
            {
                var y = Highest(heights.AsSpan(x, wide));
                if (y < best.Y)
                    best = (x, y);
            }
            if (best.X < 0)
                return null;
            heights.AsSpan(best.X, wide).Fill(best.Y + high);
            return best;
        }

        private static int Highest(ReadOnlySpan<int> columns)
        {
            var highest = 0;
            foreach (var height in columns)
                highest = Math.Max(highest, height);
            return highest;
        }
    }
}
