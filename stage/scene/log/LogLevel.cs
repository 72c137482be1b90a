/*
 * Grades the lines that Log hands to listeners or the console.
 */
namespace Stage;

public enum LogLevel
{
    Info,
    Warn,
    Error,
}
