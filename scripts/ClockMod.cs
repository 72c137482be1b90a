namespace BrixGame;

/// <summary>Takes the time of every frame: crops, count-downs and the server's clock go by it.</summary>
public sealed class ClockMod : BrixModule
{
    public override void Update() => TimeUtil.UpdateTime();
}
