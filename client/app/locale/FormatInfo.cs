namespace BrixGame;

/// <summary>A place in a text where a value of a configuration table belongs, such as "{ConfItem,Name,5}".</summary>
public class FormatInfo
{
    public string TableName { get; set; } = "";

    public string ColumnName { get; set; } = "";

    /// <summary>The row's serial number.</summary>
    public int ID { get; set; }

    /// <summary>Whether the value is a number in one of the game's formats: "${ConfItem,Price,7}2$".</summary>
    public bool NeedNumberFormat { get; set; }

    public int NumberFormatID { get; set; }
}
