using System.Globalization;

namespace Peers;

/// <summary>What the command line says.</summary>
public sealed class PeerOptions
{
    public const string Usage = "peers --game-port N --content-port M --data DIR [--content DIR] [--tables FILE] [--map FILE] [--speed FACTOR] [--accounts FILE] [--developers allowed] [--ends-with input]";

    public int GamePort { get; private set; }
    public int ContentPort { get; private set; }

    /// <summary>The folder that keeps the farms between two runs.</summary>
    public string Data { get; private set; } = "";

    /// <summary>The configuration database; the one of the newest content unless it is named.</summary>
    public string Tables { get; private set; } = "";

    /// <summary>The map of the farms; the one of the newest content unless it is named.</summary>
    public string Map { get; private set; } = "";

    /// <summary>The built content of every version; in the data folder unless it is named.</summary>
    public string Content { get; private set; } = "";

    /// <summary>The list of accounts that the owner's own game keeps; none if empty.</summary>
    public string Accounts { get; private set; } = "";

    /// <summary>Whether players may use the developer commands.</summary>
    public bool DevelopersAllowed { get; private set; }

    /// <summary>Whether the servers end when their standard input does: with the process that started them, even if it crashes.</summary>
    public bool EndsWithInput { get; private set; }

    /// <summary>How much faster than real time the farms grow.</summary>
    public double Speed { get; private set; } = 1;

    /// <summary>Reads the arguments, or answers null when they are not understood.</summary>
    public static PeerOptions? Parse(string[] args)
    {
        var options = new PeerOptions();
        for (int i = 0; i + 1 < args.Length; i += 2)
        {
            string value = args[i + 1];
            switch (args[i])
            {
                case "--game-port" when int.TryParse(value, CultureInfo.InvariantCulture, out int port):
                    options.GamePort = port;
                    break;
                case "--content-port" when int.TryParse(value, CultureInfo.InvariantCulture, out int port):
                    options.ContentPort = port;
                    break;
                case "--data":
                    options.Data = value;
                    break;
                case "--tables":
                    options.Tables = value;
                    break;
                case "--map":
                    options.Map = value;
                    break;
                case "--content":
                    options.Content = value;
                    break;
                case "--accounts":
                    options.Accounts = value;
                    break;
                case "--developers" when value == "allowed":
                    options.DevelopersAllowed = true;
                    break;
                case "--ends-with" when value == "input":
                    options.EndsWithInput = true;
                    break;
                case "--speed" when double.TryParse(value, CultureInfo.InvariantCulture, out double speed):
                    options.Speed = speed;
                    break;
                default:
                    return null;
            }
        }
        if (options.Content == "")
            options.Content = Path.Combine(options.Data, "content");
        return args.Length % 2 == 0 && options.Data != "" ? options : null;
    }
}
