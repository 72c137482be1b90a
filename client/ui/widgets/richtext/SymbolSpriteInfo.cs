using Stage;

namespace BrixGame;

/// <summary>A picture in a text.</summary>
/// <param name="NowIndex">The first character of its quad tag in the new text.</param>
/// <param name="OldEnd">Where its key ends in the old text.</param>
/// <param name="NewEnd">Where all that has replaced the key ends in the new text.</param>
public readonly record struct SymbolSpriteInfo(Sprite Sprite, int NowIndex, int OldEnd, int NewEnd);
