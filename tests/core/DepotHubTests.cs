/*
 * Checks that an item's count comes from the store its StorageType points to, through handlers
 * that the test adds to static hooks. They outlive the test object, so Dispose clears them for the
 * next case.
 */
using BrixGame;
using BrixGame.Events;

namespace Tests.Core;

[Collection(GlobalsCollection.Name)]
public sealed class DepotHubTests : IDisposable
{
    public void Dispose()
    {
        Depot.GetItemCountBySnFromGranary.Dispose();
        Depot.GetItemCountBySnFromGoods.Dispose();
    }

    [Theory]
    [InlineData(0, 200)]
    [InlineData(1, 100)]
    [InlineData(2, 200)]
    public void An_item_is_counted_where_its_kind_is_stored(int storageType, int expected)
    {
        var row = new ConfItem { sn = 7, StorageType = storageType };
        // With no handler added the count is 0.
        Assert.Equal(0, Depot.GetItemCountByConf(row));

        Depot.GetItemCountBySnFromGranary += sn => sn == 7 ? 100 : 0;
        Depot.GetItemCountBySnFromGoods += sn => sn == 7 ? 200 : 0;

        // Type 1 asks the granary, 0 and 2 ask the goods.
        Assert.Equal(expected, Depot.GetItemCountByConf(row));
        Assert.Equal(0, Depot.GetItemCountByConf(null));
    }
}
