/*
 * Lists the pointer shapes to choose from, Hidden being none.
 */
namespace Stage;

public enum Cursor
{
    Arrow,
    Hand,
    Text,
    Hidden,
}
