namespace Builder.Sounds;

/// <summary>A sound as its source describes it.</summary>
internal sealed class SoundSource(string name, SourceLine line)
{
    public string Name { get; } = name;

    public SourceLine Line { get; } = line;

    public int Rate { get; set; } = 44100;

    /// <summary>The loudest moment, from 0 to 1.</summary>
    public float Volume { get; set; } = 0.7f;

    /// <summary>How much the walls of a room answer.</summary>
    public float Room { get; set; }

    /// <summary>Whether left and right differ.</summary>
    public bool IsWide { get; set; }

    /// <summary>Whether the end leads into the beginning: what still sounds at the end goes on there.</summary>
    public bool IsLoop { get; set; }

    /// <summary>In seconds; 0 for as long as its notes sound.</summary>
    public float Length { get; set; }

    public List<Note> Notes { get; } = [];
}
