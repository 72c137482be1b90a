using System.Numerics;

namespace BrixGame;

/// <summary>What the speed-up page shows and does.</summary>
[ForScripts]
public class CommonSpeedUpConfig
{
    /// <summary>On the screen.</summary>
    public Vector3 position;
    public long buildId;
    public string name = "";

    /// <summary>Seconds that are left.</summary>
    public float time;

    /// <summary>Seconds that it takes in all.</summary>
    public float totalTime;

    /// <summary>The price in diamonds.</summary>
    public int diamond;

    /// <summary>What the page's button does.</summary>
    public Action? ClickDoAction;
}
