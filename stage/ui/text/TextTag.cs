/*
 * Tells which tag opened a style, so that a closing tag ends only its own kind.
 */
namespace Stage;

internal enum TextTag : byte
{
    None,
    Color,
    Size,
    Bold,
}
