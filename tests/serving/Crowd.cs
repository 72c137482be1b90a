using System.Diagnostics;
using System.Net;
using msg;
using Peers.Game;

namespace Tests.Serving;

/// <summary>Many players at once, each on a socket of its own. Every answer is checked to be for the one who asked.</summary>
internal sealed class Crowd : IDisposable
{
    private const int Wheat = 101, Plot = 1101;

    private readonly List<Farmer> farmers = [];
    private readonly List<IEnumerator<bool>> lives = [];

    /// <param name="network">How bad the way to the server is.</param>
    public Crowd(int players, int port, Troubles network, string data)
    {
        for (int i = 0; i < players; i++)
        {
            var farmer = new Farmer(port, new TroubledSocket(new IPEndPoint(IPAddress.Loopback, 0), network));
            farmers.Add(farmer);
            lives.Add(Live(farmer, $"player{i}", PeerProcess.TokenFor($"player{i}", data)).GetEnumerator());
        }
    }

    /// <summary>Lets every player go on until so many more days on their farms have passed.</summary>
    public void Play(int days)
    {
        var watch = Stopwatch.StartNew();
        var left = lives.Select(_ => days).ToArray();
        while (left.Any(count => count > 0))
        {
            Assert.True(watch.Elapsed < TimeSpan.FromMinutes(3), $"{left.Count(count => count > 0)} players wait for answers");
            for (int i = 0; i < farmers.Count; i++)
            {
                farmers[i].Update();
                Assert.False(farmers[i].Session.IsClosed);
                if (left[i] > 0 && lives[i].MoveNext() && lives[i].Current)
                    left[i]--;
            }
            Thread.Sleep(1);
        }
    }

    public void Dispose() => farmers.ForEach(farmer => farmer.Dispose());

    /// <summary>One player's life. It yields while an answer is awaited, and says true at the end of a day.</summary>
    private static IEnumerable<bool> Live(Farmer farmer, string account, string token)
    {
        farmer.Start(new CSLogin { Account = account, Token = token });
        while (!farmer.Has<SCHumanLoginFinished>())
            yield return false;
        long self = farmer.Last<SCHumanLoginFinished>().HumanId;

        while (true)
        {
            farmer.Start(new CSInitData());
            while (!farmer.Has<SCInitData>())
                yield return false;
            SCInitData farm = farmer.Last<SCInitData>();
            Assert.Equal(self, farm.HumanInfo!.Id);

            foreach (DBuildingInfo plot in farm.BuildingsList!.Where(building => building.Sn == Plot).TakeLast(2))
            {
                farmer.Start(new CSSoilPlant { SoilId = plot.Id, FarmerId = Wheat, TimeSec = 0 });
                while (!farmer.Has<SCSoilPlantResult>())
                    yield return false;
                Assert.Equal((true, plot.Id), (farmer.Last<SCSoilPlantResult>().Result, farmer.Last<SCSoilPlantResult>().Info!.Id));

                do
                {
                    farmer.Start(new CSSoilPlantMature { SoilId = plot.Id, Type = 1 });
                    while (!farmer.Has<SCSoilPlantMatureResult>())
                        yield return false;
                    Assert.Equal(plot.Id, farmer.Last<SCSoilPlantMatureResult>().Info!.Id);
                }
                while (!farmer.Last<SCSoilPlantMatureResult>().Result);
            }
            yield return true;
        }
    }
}
