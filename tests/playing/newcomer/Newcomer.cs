using Stage;

namespace Tests.Playing;

/// <summary>A new player who earns his levels: with nothing but taps and strokes on what the game shows him, and with patience.</summary>
internal sealed class Newcomer
{
    /// <summary>Seconds that he stays away between two rounds over the farm, for each of his levels.</summary>
    private const float Pause = 30;

    private readonly PlaySession session;
    private readonly Finger finger;
    private readonly FieldWork fields;
    private readonly PenWork pens;
    private readonly CraftWork crafts;
    private readonly OrderWork orders;
    private readonly HarbourWork harbour;
    private readonly LandWork land;
    private readonly BuildWork building;

    public Newcomer(PlaySession session, Finger finger)
    {
        (this.session, this.finger) = (session, finger);
        (fields, pens, crafts, orders) = (new FieldWork(finger), new PenWork(finger), new CraftWork(finger), new OrderWork(finger));
        (harbour, land, building) = (new HarbourWork(finger), new LandWork(finger), new BuildWork(finger));
        finger.ZoomOut();
    }

    public string Diary =>
        $"level {Sight.Level} after {Time.RealNow / 60:f0} minutes, {finger.Taps} taps and {finger.Strokes} strokes: {orders.Delivered} orders, {harbour.Sailed} ships, "
        + $"{land.Cleared} obstacles, {land.Opened} pieces of land, {land.Enlarged} larger depots, {BrixGame.Building.buildDic.Count} buildings, {Sight.Coins} coins";

    /// <summary>Does all that there is to do, and goes away for a while.</summary>
    public void Round()
    {
        finger.LookAt(BuildWork.Home, 0.1f);
        fields.Harvest();
        fields.Pick();
        pens.Tend();
        crafts.Tend(Plan());
        orders.Tend();
        harbour.Tend();
        land.Tend();
        building.Tend();
        crafts.Tend(Plan());
        finger.LookAt(BuildWork.Home, 0.1f);
        fields.Sow(Plan());

        session.Skip(Pause * Sight.Level);
        finger.Attend();
    }

    private Wants Plan() => new([.. pens.Feed, .. orders.Wanted, .. harbour.Wanted], [.. FieldWork.Growing, .. crafts.InHand]);
}
