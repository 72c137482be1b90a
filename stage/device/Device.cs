using System.Runtime.InteropServices;

namespace Stage;

/// <summary>Facts about the machine that the game runs on.</summary>
public static class Device
{
    private static readonly string[] chineseTraditional = ["zh_tw", "zh_hk", "zh_mo", "zh_hant"];

    private static readonly Dictionary<string, string> languages = new()
    {
        ["ar"] = "Arabic",
        ["cs"] = "Czech",
        ["da"] = "Danish",
        ["de"] = "German",
        ["el"] = "Greek",
        ["en"] = "English",
        ["es"] = "Spanish",
        ["fi"] = "Finnish",
        ["fr"] = "French",
        ["he"] = "Hebrew",
        ["hu"] = "Hungarian",
        ["id"] = "Indonesian",
        ["it"] = "Italian",
        ["ja"] = "Japanese",
        ["ko"] = "Korean",
        ["nb"] = "Norwegian",
        ["nl"] = "Dutch",
        ["no"] = "Norwegian",
        ["pl"] = "Polish",
        ["pt"] = "Portuguese",
        ["ro"] = "Romanian",
        ["ru"] = "Russian",
        ["sv"] = "Swedish",
        ["th"] = "Thai",
        ["tr"] = "Turkish",
        ["uk"] = "Ukrainian",
        ["vi"] = "Vietnamese",
        ["zh"] = "ChineseSimplified",
    };

    /// <summary>The language that the player's system speaks, by its English name; "Unknown" when it does not tell.</summary>
    public static string Language { get => field ??= NameLanguage(FindLocale()); set; }

    /// <summary>Main memory in MB. A smaller machine can be played by setting it.</summary>
    public static int MemorySize { get; set; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    public static string Model => field ??= ReadLine("/sys/devices/virtual/dmi/id/product_name") ?? "PC";

    public static string Name => Environment.MachineName;

    public static string Kind => "Desktop";

    public static string OperatingSystem => RuntimeInformation.OSDescription;

    public static int ProcessorCount => Environment.ProcessorCount;

    public static string Processor => field ??= FindProcessor() ?? RuntimeInformation.ProcessArchitecture.ToString();

    /// <summary>What draws; known once there is a window.</summary>
    public static GraphicsFacts Graphics { get; internal set; } = new("none", "none", "none", 0, 0);

    /// <summary>Charge of the battery from 0 to 1; 1 on machines without one.</summary>
    public static float Battery
    {
        get
        {
            for (var i = 0; i < 2; i++)
                if (int.TryParse(ReadLine($"/sys/class/power_supply/BAT{i}/capacity"), out var percent))
                    return percent / 100f;
            return 1;
        }
    }

    /// <summary>The English name for a system's locale, as "de_CH.UTF-8".</summary>
    internal static string NameLanguage(string locale)
    {
        var code = locale.ToLowerInvariant().Replace('-', '_');
        if (Array.Exists(chineseTraditional, code.StartsWith))
            return "ChineseTraditional";
        // "C" and "POSIX" are what a machine says that was never told a language.
        return code.Split('_', '.')[0] is var language and not ("c" or "posix") ? languages.GetValueOrDefault(language, "Unknown") : "English";
    }

    private static string FindLocale()
    {
        foreach (var variable in (string[])["LC_ALL", "LC_MESSAGES", "LANG"])
            if (Environment.GetEnvironmentVariable(variable) is { Length: > 0 } locale)
                return locale;
        return "C";
    }

    private static string? FindProcessor()
    {
        const string cpus = "/proc/cpuinfo";
        if (!File.Exists(cpus))
            return null;
        var line = File.ReadLines(cpus).FirstOrDefault(static l => l.StartsWith("model name", StringComparison.Ordinal));
        return line?[(line.IndexOf(':') + 1)..].Trim();
    }

    private static string? ReadLine(string file)
    {
        try
        {
            return File.Exists(file) ? File.ReadLines(file).FirstOrDefault()?.Trim() : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
