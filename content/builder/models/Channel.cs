namespace Builder.Models;

/// <summary>What a clip changes of a bone.</summary>
internal enum Channel
{
    Move,
    Turn,
    Scale,
}
