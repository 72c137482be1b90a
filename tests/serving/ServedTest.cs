using msg;

namespace Tests.Serving;

/// <summary>A test that plays with servers in processes of their own. What they keep lasts as long as the test.</summary>
public abstract class ServedTest : IDisposable
{
    protected const int Wheat = 101, Plot = 1101;

    private protected readonly string data = PeerProcess.NewData();

    public void Dispose()
    {
        Directory.Delete(data, recursive: true);
        GC.SuppressFinalize(this);
    }

    private protected Farmer Arrive(PeerProcess server, string account)
    {
        var farmer = new Farmer(server.GamePort);
        farmer.LogIn(account, PeerProcess.TokenFor(account, data));
        return farmer;
    }

    /// <summary>How much of an item lies in the depots.</summary>
    private protected static int Stock(Farmer farmer, int item) =>
        farmer.Farm.BuildingsList!.Where(building => building.HasDepot)
            .SelectMany(building => building.Depot!.ItemList ?? [])
            .Where(held => held.Id == item).Sum(held => held.Num);
}
