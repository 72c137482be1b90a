using Stage;

namespace Tests.Content;

/// <summary>Data in a file of its own.</summary>
public sealed class Ride : DataAsset
{
    public Curve Way = new();
}
