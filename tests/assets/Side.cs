/*
 * Two names that templates give as text, as in "Side": "Right".
 */
namespace Tests.Content;

public enum Side
{
    Left,
    Right,
}
