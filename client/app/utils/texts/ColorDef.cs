/*
 * Supplies the numbers that StringUtils.ToColorText prints as lower-case hex before a text:
 * COLOR_GREEN opens it with [9dff45], and [-] closes it.
 */
namespace Utils;

/// <summary>The colours of marked words, as 0xRRGGBB.</summary>
public enum ColorDef
{
    COLOR_RED = 0xff4545,
    COLOR_GREEN = 0x9dff45,
    COLOR_GREEN_GENERAL = 0x26ff4f,
    COLOR_BLUE = 0x9d9dff,
    COLOR_BLUE_GENERAL = 0x28f7ff,
    COLOR_PURPLE = 0xd545ff,
    COLOR_PURPLE_GENERAL = 0xf372ff,
    COLOR_YELLOW = 0xbf5e00,
    COLOR_GRAY = 0x626262,
    COLOR_WHITE = 0xffffff,
    COLOR_BLACK = 0,
    COLOR_ORANGE = 0xff9845,
    COLOR_VIPGREEN = 0x10a700,
}
