namespace Builder.Tables;

/// <summary>One record of a CSV file, and the line on which it begins.</summary>
public sealed record CsvRecord(int Line, List<string> Cells);
