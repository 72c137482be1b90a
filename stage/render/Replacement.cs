namespace Stage;

/// <summary>A shader that a camera draws with in place of each thing's own. The values of the materials stay.</summary>
/// <param name="Tag">
/// Empty for everything. Otherwise only that is drawn whose shader has the same value for this tag as the replacement.
/// Every shader has the tag "Queue", which tells solid from see-through.
/// </param>
public readonly record struct Replacement(Shader Shader, string Tag = "")
{
    private const int FirstSeeThrough = 2500;

    internal bool Takes(Material material)
    {
        if (string.IsNullOrEmpty(Tag))
            return true;
        if (Tag.Equals("Queue", StringComparison.OrdinalIgnoreCase))
            return material.Queue < FirstSeeThrough == Shader.Queue < FirstSeeThrough;
        return material.Shader.Tags.TryGetValue(Tag, out var value) && value == Shader.Tags.GetValueOrDefault(Tag);
    }
}
