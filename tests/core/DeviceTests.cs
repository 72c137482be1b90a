/*
 * Checks, on both sides of each memory limit, how far the drawing size is reduced and how many
 * bytes of content stay cached.
 */
using BrixGame;

namespace Tests.Core;

/// <summary>What the game takes from a device, by the megabytes of memory that it has.</summary>
public sealed class DeviceTests
{
    /// <summary>
    /// The scale keeps the proportions and follows the tighter side: 1440 by 3200 times 0.6 gives
    /// 864 by 1920. At 1080 wide, a height of 2400 is left alone.
    /// </summary>
    [Theory]
    [InlineData(1080, 2400, 4096, 1080, 2400)]
    [InlineData(1440, 3200, 4096, 864, 1920)]
    [InlineData(1440, 3200, 1536, 576, 1280)]
    [InlineData(2048, 2732, 2051, 1080, 1440)]
    [InlineData(2048, 2732, 2050, 800, 1067)]
    public void Large_screens_are_drawn_smaller(int width, int height, int memory, int drawnWidth, int drawnHeight) =>
        Assert.Equal((drawnWidth, drawnHeight), Main.CapResolution(width, height, memory));

    [Theory]
    [InlineData(2500, 45)]
    [InlineData(2499, 38)]
    [InlineData(1500, 38)]
    [InlineData(1499, 20)]
    public void Content_stays_loaded_as_memory_allows(int memory, int megabytes) =>
        Assert.Equal(megabytes << 20, Main.CacheSize(memory));
}
