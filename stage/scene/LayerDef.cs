namespace Stage;

/// <summary>The fixed table of layers, by number and by name; masks have one bit a layer.</summary>
public static class LayerDef
{
    public const int Default = 0;
    public const int Gui = 9;
    public const int OtherPlayer = 10;
    public const int SceneObj = 11;
    public const int SceneEffect = 12;
    public const int DragModel = 13;
    public const int Scenario = 14;
    public const int UI = 15;
    public const int _3DUI = 16;
    public const int UIMODEL = 17;
    public const int ModelBuild = 18;
    public const int SpriteBuild = 19;
    public const int Animal = 20;

    /// <summary>The colliders of what has turned transparent for the camera.</summary>
    public const int SeenThrough = 21;
    public const int COLLIDER = 22;
    public const int LIGHT_FACE = 23;
    public const int Walk_Surface = 24;
    public const int Shadow_Light_Face = 25;
    public const int CameraObstacle = 26;
    public const int FakeShadow = 27;
    public const int Player = 28;
    public const int Effect = 29;
    public const int Only_Depth = 30;
    public const int Blade_Light = 31;

    private static readonly Dictionary<string, int> numbers = new()
    {
        ["Default"] = Default,
        ["otherplayer"] = OtherPlayer,
        ["SceneObj"] = SceneObj,
        ["SceneEffect"] = SceneEffect,
        ["DragModel"] = DragModel,
        ["scenariolayer"] = Scenario,
        ["ui"] = UI,
        ["_3DUI"] = _3DUI,
        ["UIMODEL"] = UIMODEL,
        ["NoDrawUI"] = UIMODEL,
        ["ModelBuild"] = ModelBuild,
        ["SpriteBuild"] = SpriteBuild,
        ["AnimalLayer"] = Animal,
        ["SeenThrough"] = SeenThrough,
        ["COLLIDER"] = COLLIDER,
        ["LIGHT_FACE"] = LIGHT_FACE,
        ["Walk_Surface"] = Walk_Surface,
        ["Shadow_Light_Face"] = Shadow_Light_Face,
        ["CameraObstacle"] = CameraObstacle,
        ["FakeShadow"] = FakeShadow,
        ["Player"] = Player,
        ["Effect"] = Effect,
        ["Only_Depth"] = Only_Depth,
        ["Blade_Light"] = Blade_Light,
    };

    /// <summary>The number of a layer's name; -1 when there is none of that name.</summary>
    public static int Number(string name) => numbers.GetValueOrDefault(name, -1);

    public static string Name(int layer) => numbers.FirstOrDefault(entry => entry.Value == layer).Key ?? "";

    /// <summary>The bits of the named layers; unknown names count for nothing.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
            if (numbers.TryGetValue(name, out var layer))
                mask |= 1 << layer;
        return mask;
    }
}
