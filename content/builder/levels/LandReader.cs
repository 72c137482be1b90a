/*
 * Turns the text of a land file into a LandSource, one statement a line. ReadLine picks a case by
 * the first word and takes the rest from the SourceLine, which moves on as it is read, so the
 * order of the calls is the order of the words. Single values overwrite earlier ones, while hills,
 * ponds, areas and plantings add up. Size and walks are checked after the last line, so they may
 * stand anywhere in the file.
 */
using System.Numerics;
using BrixEngine;
using Builder.Models;

namespace Builder.Levels;

/// <summary>Reads ".land" files; their statements are described in the content's README.</summary>
internal static class LandReader
{
    /// <summary>
    /// Used for ponds, paths and bare ground; walks and blocks keep their corners as written.
    /// </summary>
    private const int CurveSteps = 4;

    public static LandSource Read(string text, string file)
    {
        var land = new LandSource(Path.GetFileNameWithoutExtension(file));
        foreach (var line in SourceLine.ReadAll(text, file))
        {
            ReadLine(line, land);
            line.End();
        }
        // Size starts at zero, so a file without a size statement fails here too.
        if (land.Size.X <= 0 || land.Size.Y <= 0)
            throw new ContentException(file, 1, "the land has no size");
        if (land.NavMeshScene is not null && land.Walks.Count == 0)
            throw new ContentException(file, 1, "a navigation mesh needs an outline to walk in");
        return land;
    }

    private static void ReadLine(SourceLine line, LandSource land)
    {
        switch (line.Word("a statement"))
        {
            case "size":
                land.Size = Place(line);
                // "size 40 20 at -20 -10" gives a land from (-20, -10) to (20, 10); without "at"
                // it starts at (0, 0).
                land.Origin = line.Take("at") ? Place(line) : Vector2.Zero;
                break;
            // Fractions are cut, so 2.9 columns become 2. The least value of 1 keeps ChunkSize
            // from dividing by zero.
            case "chunks":
                (land.Columns, land.Rows) = ((int)Positive(line, "the columns", 1), (int)Positive(line, "the rows", 1));
                break;
            case "rim":
                land.Rim = line.Value("the width");
                break;
            case "height":
                land.Height = line.Value("the height");
                break;
            case "step":
                land.Step = Positive(line, "the step");
                break;
            case "shadowless":
                land.HasLightmap = false;
                break;
            case "navmesh":
                land.NavMeshScene = line.Word("the scene");
                land.WalkerRadius = line.Take("radius") ? line.Value("the radius") : land.WalkerRadius;
                break;
            case "tiles":
                land.TileCellSize = Positive(line, "the size of a cell");
                break;
            case "streams":
                land.StreamedLods.Add(Lod(line));
                break;
            case "hill":
                land.Hills.Add(new Hill(Place(line), Positive(line, "the radius"), line.Value("the height")));
                break;
            case "pond":
                // Read before the area is made because the depth stands ahead of the places, and
                // Places reads to the end of the line.
                var depth = Positive(line, "the depth");
                land.Ponds.Add((new Area(Curve(Places(line, 3), isClosed: true)), depth));
                break;
            case "path":
                var width = Positive(line, "the width");
                land.Bare.Add(new Area(Curve(Places(line, 2), isClosed: false), width));
                break;
            case "bare":
                land.Bare.Add(new Area(Curve(Places(line, 3), isClosed: true)));
                break;
            case "walk":
                var flags = ReadFlags(line);
                land.Walks.Add((new Area(Places(line, 3)), flags));
                break;
            case "block":
                land.Blocks.Add(new Area(Places(line, 3)));
                break;
            case var kind and ("put" or "row" or "scatter" or "sow"):
                land.Plantings.Add(ReadPlanting(line, kind));
                break;
            case var word:
                throw line.Problem($"\"{word}\" is no statement");
        }
    }

    private static Planting ReadPlanting(SourceLine line, string kind)
    {
        var planting = new Planting(kind, line.Word("the mesh"), line);
        if (kind is "scatter" or "sow")
            planting.Count = (int)line.Value("how many");
        // Options may come in any order, and a repeated one overwrites the first. The first word
        // that is none of them ends the loop.
        while (TryReadOption(line, planting))
            continue;
        // A row needs two places for a stretch; for "scatter" and "sow" two places are opposite
        // corners of a box, and more are an outline.
        planting.Points = Places(line, kind == "put" ? 1 : 2);
        return planting;
    }

    /// <summary>
    /// "scale 0.8 1.2" sets the range 0.8 to 1.2; "scale 0.8" has no second number, so both ends
    /// become 0.8.
    /// </summary>
    private static bool TryReadOption(SourceLine line, Planting planting)
    {
        if (line.Take("turn"))
            planting.Turn = line.Value("the turn");
        else if (line.Take("scale"))
            (planting.MinScale, planting.MaxScale) = Positive(line, "the scale") is var least && line.HasNumber ? (least, line.Value("the largest scale")) : (least, least);
        else if (line.Take("apart"))
            planting.Apart = Positive(line, "the distance");
        else if (line.Take("lod"))
            planting.Lod = Lod(line);
        else if (line.Take("open"))
            planting.IsOpen = true;
        else if (line.Take("drifts"))
            planting.InDrifts = true;
        else if (line.Take("in"))
            planting.Group = line.Word("the group");
        else
            return false;
        return true;
    }

    private static int ReadFlags(SourceLine line)
    {
        var flags = 0;
        // Matches the last part of a flag's name in small letters, so "swim" sets
        // SAMPLE_POLYFLAGS_SWIM. Find gives 0 when no flag fits, which ends the loop.
        while (Array.Find(Enum.GetValues<SamplePolyFlags>(), flag => line.Take(flag.ToString().Split('_')[^1].ToLowerInvariant())) is not 0 and var taken)
            flags |= (int)taken;
        return flags == 0 ? (int)SamplePolyFlags.SAMPLE_POLYFLAGS_WALK : flags;
    }

    /// <summary>The places that end a line, each behind a comma.</summary>
    private static List<Vector2> Places(SourceLine line, int atLeast)
    {
        var places = new List<Vector2>();
        while (line.NextGroup())
            places.Add(Place(line));
        line.End();
        return places.Count >= atLeast ? places : throw line.Problem($"this needs {atLeast} places or more, each behind a comma");
    }

    private static List<Vector2> Curve(List<Vector2> places, bool isClosed) =>
        Outline.Smooth(places.ConvertAll(static place => place.AsVector4()), isClosed, CurveSteps).ConvertAll(static point => point.AsVector2());

    /// <summary>
    /// The second number is z, though it lands in Y. Arguments run left to right, so x is read
    /// first.
    /// </summary>
    private static Vector2 Place(SourceLine line) => new(line.Value("x"), line.Value("z"));

    private static int Lod(SourceLine line) =>
        (int)line.Value("the level of detail") is var lod && Enum.IsDefined((ELod)lod) ? lod : throw line.Problem("levels of detail are 0 to 3");

    /// <summary>
    /// The default least value keeps zero out of later divisions, such as those by a hill's radius,
    /// a row's distance or the ground's step. NaN fails the comparison and is refused too.
    /// </summary>
    private static float Positive(SourceLine line, string meaning, float least = 0.01f) =>
        line.Value(meaning) is var value && value >= least ? value : throw line.Problem($"{meaning} cannot be less than {least}");
}
