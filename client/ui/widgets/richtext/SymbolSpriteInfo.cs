using System.Numerics;

namespace BrixGame;

/// <summary>A picture in a text.</summary>
/// <param name="UV">Its place on the font's texture: left, bottom, right, top.</param>
/// <param name="ImageW">In pixels, as is its height.</param>
/// <param name="NowIndex">The first character of its quad tag in the new text.</param>
/// <param name="OldEnd">Where its key ends in the old text.</param>
/// <param name="NewEnd">Where all that has replaced the key ends in the new text.</param>
public readonly record struct SymbolSpriteInfo(Vector4 UV, float ImageW, float ImageH, int NowIndex, int OldEnd, int NewEnd);
