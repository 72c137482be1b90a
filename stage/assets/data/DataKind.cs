/*
 * Tells whether a DataNode keeps its value in Text, Items or Members.
 */
namespace Stage;

public enum DataKind
{
    Null,
    Bool,
    Number,
    Text,
    List,
    Record,
}
