using System.Text;
using BrixEngine;
using BrixEngine.Implement;
using Microsoft.Data.Sqlite;
using SQLitePCL;
using Stage;

namespace BrixGame;

/// <summary>Reads the packed cells of the configuration database, and passes on what its loader asks of the engine.</summary>
public static class ConfigUtil
{
    /// <summary>The most bytes that one cell can hold.</summary>
    public const int MaxCellSize = 8192;

    private const int arrayCode = 10;

    private static readonly byte[] sqliteBuffer = new byte[MaxCellSize];
    private static readonly MemoryStream sqliteMS = new(sqliteBuffer);
    private static readonly BinaryReader sqliteBR = new(sqliteMS, Encoding.UTF8);

    /// <summary>Asks the engine for an asset; it comes at once or in a later frame.</summary>
    public static void LoadRes(string name, Action<string, StageObject?> loaded) => BrixRootCore.ResMgr.GetAsset(name, loaded);

    public static void ReleaseAsset(string name, StageObject? asset) => BrixRootCore.ResMgr.ReleaseAsset(name, asset);

    public static void RemoveAsset(string name) => RemoveAssetOption(name, true, true);

    public static void RemoveAssetOption(string name, bool force, bool unloadBundleAsset) => BrixRootCore.ResMgr.RemoveAsset(name, force, unloadBundleAsset);

    public static void LogWarning(string text) => Logger.GetFile(LogType.CONFIG).LogWarning(text);

    public static void LogError(string text) => Logger.GetFile(LogType.CONFIG).LogError(text);

    /// <summary>The value of a packed cell of the reader's row; codes below 10 are single values, the same plus 10 are arrays of them.</summary>
    public static object? GetArrayData(SqliteDataReader reader, int columnIdx, int type)
    {
        try
        {
            return GetIntermData(GetBinaryReader(reader, columnIdx), type);
        }
        catch (Exception fault) when (fault is IOException or InvalidDataException)
        {
            throw new InvalidDataException($"{reader.GetName(columnIdx)} is damaged: {fault.Message}", fault);
        }
    }

    /// <summary>A reader over the bytes of a cell. It is shared: the next cell replaces what it reads.</summary>
    public static BinaryReader GetBinaryReader(SqliteDataReader reader, int columnIdx)
    {
        var cell = raw.sqlite3_column_blob(reader.Handle, columnIdx);
        var size = Math.Min(cell.Length, MaxCellSize);

        // Growing the stream clears what it gains, so the length comes before the bytes.
        sqliteMS.SetLength(size);
        cell[..size].CopyTo(sqliteBuffer);
        sqliteMS.Position = 0;
        return sqliteBR;
    }

    /// <summary>Reads the names and types of columns in front of self-describing rows.</summary>
    public static void ReadColumnData(BinaryReader reader, int col_cnt, List<int> dic_type, List<string> field_list)
    {
        for (var i = 0; i < col_cnt; i++)
        {
            field_list.Add(reader.ReadString());
            dic_type.Add(CodeOf(reader.ReadString()));
        }
    }

    /// <summary>Reads one self-describing row into values by column name.</summary>
    public static void GetRowIntermData(BinaryReader reader, int col_cnt, Dictionary<string, object?> dic_interm_val, List<int> dic_type, List<string> field_list)
    {
        for (var i = 0; i < col_cnt; i++)
            dic_interm_val[field_list[i]] = GetIntermData(reader, dic_type[i]);
    }

    private static int CodeOf(string typeName)
    {
        var code = typeName switch
        {
            _ when typeName.StartsWith("int", StringComparison.Ordinal) => 1,
            _ when typeName.StartsWith("string", StringComparison.Ordinal) => 2,
            _ when typeName.StartsWith("float", StringComparison.Ordinal) => 3,
            _ when typeName.StartsWith("bool", StringComparison.Ordinal) => 4,
            _ when typeName.StartsWith("short", StringComparison.Ordinal) => 5,
            _ when typeName.StartsWith("byte", StringComparison.Ordinal) => 6,
            _ when typeName.StartsWith("long", StringComparison.Ordinal) => 7,
            _ when typeName.Contains("double", StringComparison.Ordinal) => 8,
            _ => throw new InvalidDataException($"unknown column type '{typeName}'"),
        };

        return typeName.Contains('[') ? code + arrayCode : code;
    }

    private static object? GetIntermData(BinaryReader reader, int type) => type switch
    {
        1 => reader.ReadInt32(),
        2 => reader.ReadString(),
        3 => reader.ReadSingle(),
        4 => reader.ReadBoolean(),
        5 => reader.ReadInt16(),
        6 => reader.ReadByte(),
        7 => reader.ReadInt64(),
        8 => reader.ReadDouble(),
        11 => ReadArray(reader, 4, static r => r.ReadInt32()),
        12 => ReadArray(reader, 1, static r => r.ReadString()),
        13 => ReadArray(reader, 4, static r => r.ReadSingle()),
        14 => ReadArray(reader, 1, static r => r.ReadBoolean()),
        // Short and byte elements are stored as wide as integers.
        15 => ReadArray(reader, 4, static r => (short)r.ReadInt32()),
        16 => ReadArray(reader, 4, static r => (byte)r.ReadInt32()),
        17 => ReadArray(reader, 8, static r => r.ReadInt64()),
        18 => ReadArray(reader, 8, static r => r.ReadDouble()),
        _ => null,
    };

    private static T[] ReadArray<T>(BinaryReader reader, int elementSize, Func<BinaryReader, T> readElement)
    {
        var count = reader.ReadInt32();
        var left = reader.BaseStream.Length - reader.BaseStream.Position;
        if (count < 0 || (long)count * elementSize > left)
            throw new InvalidDataException($"{count} elements do not fit into {left} bytes");

        var values = new T[count];
        for (var i = 0; i < count; i++)
            values[i] = readElement(reader);
        return values;
    }
}
