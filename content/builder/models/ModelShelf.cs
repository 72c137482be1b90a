using System.Text;

namespace Builder.Models;

/// <summary>The models and movements that others are made with, by their names without extension.</summary>
public sealed class ModelShelf(IEnumerable<SourceFile> files)
{
    private readonly Dictionary<string, SourceFile> sources = files.Where(static f => f.Extension is ".model" or ".moves")
        .DistinctBy(static f => Path.GetFileNameWithoutExtension(f.Name)).ToDictionary(static f => Path.GetFileNameWithoutExtension(f.Name));

    public SourceFile? Find(string name) => sources.GetValueOrDefault(name);

    /// <summary>Changes with all that a model is made with, but not with itself.</summary>
    public string KeyOf(SourceFile file)
    {
        var seen = new HashSet<SourceFile> { file };
        var open = new Queue<SourceFile>([file]);
        var key = "";
        while (open.TryDequeue(out var source))
            foreach (var line in Encoding.UTF8.GetString(source.Bytes).Split('\n'))
                if (line.StartsWith("use ", StringComparison.Ordinal) && Find(line[4..].Split('#')[0].Trim()) is { } used && seen.Add(used))
                {
                    key += used.Hash;
                    open.Enqueue(used);
                }
        return key;
    }
}
