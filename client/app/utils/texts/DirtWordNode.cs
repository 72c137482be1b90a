namespace Utils;

/// <summary>A letter of the words in a list: words that begin alike share their first nodes.</summary>
public class DirtWordNode : DirtWordImageNode
{
    private readonly Dictionary<char, DirtWordNode> children = [];

    public char Character { get; private init; }

    /// <summary>Whether a word of the list ends here.</summary>
    public bool CanTerminate { get; private set; }

    /// <summary>Whether no longer word goes on from here.</summary>
    public bool Terminated => children.Count == 0;

    public DirtWordNode? this[char c] => children.GetValueOrDefault(c);

    /// <summary>The node of the next letter. A word that another one already runs through is marked as well.</summary>
    public DirtWordNode AppendChild(char c, bool canTerminate)
    {
        if (!children.TryGetValue(c, out var child))
            children[c] = child = new DirtWordNode { Character = c, Word = Word + c };

        child.CanTerminate |= canTerminate;
        return child;
    }
}
