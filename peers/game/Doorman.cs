using System.Net;
using BrixGame.Net;

namespace Peers.Game;

/// <summary>
/// Keeps one stranger from taking the room of all others: a place from which too many conversations begin is shut out
/// for a while. Asked on the socket's threads.
/// </summary>
public sealed class Doorman
{
    private const int MostShutOut = 2000;
    private const int MostFromOnePlace = 4;
    private const long ShutOutMilliseconds = 60_000;

    private readonly Lock gate = new();
    private readonly Dictionary<IPEndPoint, int> inside = [];
    private readonly Dictionary<IPEndPoint, long> shutOut = [];

    public bool MayEnter(IPEndPoint place)
    {
        lock (gate)
        {
            if (shutOut.TryGetValue(place, out long end) && ArqUtils.TickSinceStartup64() < end)
                return false;

            shutOut.Remove(place);
            return true;
        }
    }

    /// <summary>Notes a visitor; answers false when it is one too many.</summary>
    public bool Enter(IPEndPoint place)
    {
        lock (gate)
        {
            int count = inside[place] = inside.GetValueOrDefault(place) + 1;
            if (count <= MostFromOnePlace)
                return true;

            ShutOutUnderLock(place);
            return false;
        }
    }

    public void Leave(IPEndPoint place)
    {
        lock (gate)
        {
            if (--inside[place] == 0)
                inside.Remove(place);
        }
    }

    public void ShutOut(IPEndPoint place)
    {
        lock (gate)
            ShutOutUnderLock(place);
    }

    private void ShutOutUnderLock(IPEndPoint place)
    {
        // Made-up addresses must not fill the memory either.
        if (shutOut.Count >= MostShutOut)
            shutOut.Clear();
        shutOut[place] = ArqUtils.TickSinceStartup64() + ShutOutMilliseconds;
    }
}
