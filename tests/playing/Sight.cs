/*
 * Reads the running game for the plays: the player's figures from PlayerInfo and the item counts,
 * buildings from the game's own containers, and widgets by their scene path through
 * ScenePlace.Find. Nothing is kept between calls, so each answer holds only for the moment it was
 * asked. A path that leads nowhere is no error: it gives false, an empty text or 0, and the
 * callers must tell that from a real 0 themselves. Costs walks the numbered entries of a list up
 * to the first missing one and takes an item and an amount from each.
 */
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using BrixGame;
using Stage;
using static BrixGame.BuildingType;

namespace Tests.Playing;

/// <summary>What a player can read off the screen. Places are window pixels from the upper left.</summary>
internal static partial class Sight
{
    public static int Level => (int)PlayerInfo.Instance.GetFakeData(PlayerProperty.Level);

    public static int Coins => GameUtil.GetItemCount(GameConst.CoinItemSn);

    public static int GranaryRoom => PlayerInfo.Instance.GranaryDepotMaxCount - PlayerInfo.Instance.GranaryDepotCount;

    public static int GoodsRoom => PlayerInfo.Instance.GoodsDepotMaxCount - PlayerInfo.Instance.GoodsDepotCount;

    /// <summary>Everything that stands on the farm, trees, rocks and mist too.</summary>
    public static List<Building> Things =>
    [
        .. DisplayObjCacheMgr.Instance.mBuildingContainer!.GetAllInChildren<ControllerExt>()
            .Select(static holder => Building.GetBuildingByObject(holder.SceneObject)).OfType<Building>().Distinct().OrderBy(static thing => thing.ObjectId),
    ];

    /// <summary>The finished buildings of a kind.</summary>
    public static List<Building> All(BuildingFunctionEnum function) =>
        [.. Building.buildDic.Values.Where(building => building.Conf!.FunctionType == (int)function && !IsSite(building)).OrderBy(static building => building.ObjectId)];

    /// <summary>
    /// The stage of a building is told by its picture alone: ResName must equal the finish pattern
    /// filled in with the building's width and height.
    /// </summary>
    public static bool IsWrapped(Building building) => building.ResName == SiteLook(GameConst.InBuildingFinishPrefix, building);

    public static bool Has(string path) => ScenePlace.Find(path) is not null;

    public static string Text(string path) => ScenePlace.Find(path)?.Get<Text>()?.Content ?? "";

    /// <summary>The paths of the entries of a list.</summary>
    public static List<string> Entries(string list) =>
        [.. Enumerable.Range(1, int.MaxValue).Select(number => $"{list}/Template(Clone)#{number}").TakeWhile(Has)];

    /// <summary>The item whose picture is shown there; 0 for none.</summary>
    public static int Item(string path) =>
        ScenePlace.Find(path)?.Get<LazyLoadImage>() is { } image ? ConfItem.array.Find(item => item.Icon == image.SpriteName)?.sn ?? 0 : 0;

    /// <summary>The last number of a text: the 5 of "2/5".</summary>
    public static int Number(string path) => Numbers(path).LastOrDefault();

    /// <summary>What a clock shows.</summary>
    public static int Seconds(string path) => Numbers(path).Aggregate(0, static (seconds, part) => seconds * 60 + part);

    /// <summary>The things that a list of costs asks for.</summary>
    public static List<(int Item, int Amount)> Costs(string list) => Entries(list).ConvertAll(Cost);

    /// <summary>
    /// An entry whose icon belongs to no item gives item 0, and one without digits gives amount 0.
    /// </summary>
    public static (int Item, int Amount) Cost(string entry) => (Item($"{entry}/Icon"), Number($"{entry}/Text"));

    /// <summary>
    /// A missing widget, graphic or material makes the chain null, and the comparison with true
    /// turns that into false.
    /// </summary>
    public static bool IsGrey(string path) => ScenePlace.Find(path)?.Get<Graphic>()?.Material?.Shader.Name.Contains("Gray") == true;

    public static Vector2 PlaceOf(Vector3 onFarm)
    {
        // The camera counts pixels from the bottom, places count from the top: in a window 720
        // high, a height of 100 becomes 620.
        var pixels = SceneStaticData.MainCamera!.WorldToScreen(onFarm);
        return new Vector2(pixels.X, Screen.Size.Y - pixels.Y);
    }

    /// <summary>
    /// Turns the place back to counting from the bottom, which Picking expects; null when no
    /// graphic is hit.
    /// </summary>
    public static SceneObject? WidgetAt(Vector2 place) => Picking.Find(place with { Y = Screen.Size.Y - place.Y }, out var hit) ? hit.Graphic.SceneObject : null;

    /// <summary>
    /// Covers both looks of a site, in work and wrapped, so that All leaves out either.
    /// </summary>
    private static bool IsSite(Building building) => IsWrapped(building) || building.ResName == SiteLook(GameConst.InBuildingPrefix + ".png", building);

    private static string SiteLook(string pattern, Building building) => string.Format(CultureInfo.InvariantCulture, pattern, building.Conf!.Width, building.Conf.Heigh);

    /// <summary>
    /// Markup goes first, or the digits of a colour tag would count too. Signs and separators only
    /// divide: "1:02:03" gives 1, 2, 3, which Seconds folds into 3723.
    /// </summary>
    private static IEnumerable<int> Numbers(string path) =>
        Digits().Matches(Markup().Replace(Text(path), "")).Select(static digits => int.Parse(digits.Value, CultureInfo.InvariantCulture));

    [GeneratedRegex(@"\d+")]
    private static partial Regex Digits();

    /// <summary>
    /// Each match ends at the first closing bracket, so the words between two tags stay.
    /// </summary>
    [GeneratedRegex(@"<[^>]*>|\[[^\]]*\]")]
    private static partial Regex Markup();
}
