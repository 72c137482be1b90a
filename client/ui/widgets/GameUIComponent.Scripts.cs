/*
 * Gives scripts widgets and components of the object that this widget wraps. The factories that
 * take a path mostly end in the non-generic LMake_Type, which creates the widget, registers it and
 * binds it to an object; the two for advanced texts go through Make instead. Those without a path
 * make no widget and only look up a component through Own. Scripts must expect null, which stands
 * for an unknown class, a missing object or a missing component.
 */
using Stage;

namespace BrixGame;

/// <content>Factories for scripts, which name classes instead of passing them.</content>
public partial class GameUIComponent
{
    // Only these can be named: texts that were downloaded decide about the names.
    private static readonly Dictionary<string, Type> widgetTypes = typeof(GameUIComponent).Assembly.GetTypes()
        .Where(static type => type.IsAssignableTo(typeof(GameUIComponent)) && type is { IsAbstract: false, IsNested: false } && type.GetConstructor([]) is not null)
        .ToDictionary(static type => type.Name);

    /// <summary>Makes a widget of the named class for the object that the id names; "this" is the widget's own object.</summary>
    public GameUIComponent? LMake(string type, string name) => LMake_Type(widgetTypes.GetValueOrDefault(type), name);

    public GameLabel? LMakeGameLabel(string path) => LMake_Type<GameLabel>(path);

    public GameInputField? LMakeGameInputField(string path) => LMake_Type<GameInputField>(path);

    public GameUIComponent? LMakeGameUIComponent(string path) => LMake_Type<GameUIComponent>(path);

    public GameButton? LMakeGameButton(string path) => LMake_Type<GameButton>(path);

    public GameImage? LMakeGameImage(string path) => LMake_Type<GameImage>(path);

    public GameToggleButton? LMakeGameToggleButton(string path) => LMake_Type<GameToggleButton>(path);

    public GameUIContainer? LMakeGameUIContainer(string path) => LMake_Type<GameUIContainer>(path);

    public GameTextComponent? LMakeGameTextComponent(string path) => LMake_Type<GameTextComponent>(path);

    public GameRichText? LMakeGameRichText(string path) => LMake_Type<GameRichText>(path);

    public GameCheckBox? LMakeGameCheckBox(string path) => LMake_Type<GameCheckBox>(path);

    public GameTile? LMakeGameTile(string path) => LMake_Type<GameTile>(path);

    public GameUIEffect? LMakeGameUIEffect(string path) => LMake_Type<GameUIEffect>(path);

    public GameProgressBar? LMakeGameProgressBar(string path) => LMake_Type<GameProgressBar>(path);

    public GameDrawLine? LMakeGameDrawLine(string path) => LMake_Type<GameDrawLine>(path);

    public GameScrollView? LMakeGameScrollView(string path) => LMake_Type<GameScrollView>(path);

    public GameActorAvatar? LMakeGameActorAvatar(string path) => LMake_Type<GameActorAvatar>(path);

    public GameCountDown? LMakeGameCountDown(string path) => LMake_Type<GameCountDown>(path);

    public GameDropDown? LMakeGameDropDown(string path) => LMake_Type<GameDropDown>(path);

    public AnimatedImage? LMakeAnimatedImage() => Own<AnimatedImage>();

    public TweenMask? LMakeTweenMask() => Own<TweenMask>();

    public TweenPosition? LMakeTweenPosition() => Own<TweenPosition>();

    public TweenRotation? LMakeTweenRotation() => Own<TweenRotation>();

    public TweenScale? LMakeTweenScale() => Own<TweenScale>();

    public TweenColor? LMakeTweenColor() => Own<TweenColor>();

    public TweenAlpha? LMakeTweenAlpha() => Own<TweenAlpha>();

    /// <summary>
    /// Returns the component and not the plain widget made on the way to it; GetComponent also
    /// finds one below the named object.
    /// </summary>
    public AdvancedText? LMakeAdvancedText(string path) => Make<GameUIComponent>(path)?.GetComponent<AdvancedText>();

    public GameAdvancedCountDown? LMakeAdvancedCountDown(string path)
    {
        var widget = Make<GameAdvancedCountDown>(path);
        // Without a widget nothing is assigned, and the right side isn't evaluated either.
        widget?.AdvancedText = widget.GetComponent<AdvancedText>();
        return widget;
    }

    /// <summary>
    /// The instance is exactly of type T, so the cast gives null only when LMake_Type did.
    /// </summary>
    private T? LMake_Type<T>(string name) where T : GameUIComponent => LMake_Type(typeof(T), name) as T;

    private GameUIComponent? LMake_Type(Type? t, string name)
    {
        // LMake passes null when the dictionary has no such class; the lookup is case-sensitive
        // and takes the bare name without its namespace.
        if (t is null)
            return null;
        // Happens before the comparison and the search, so "Item 1" looks for "Item1".
        name = name.Replace(" ", "");
        var widget = (GameUIComponent)Activator.CreateInstance(t)!;
        // Must come before Init, which hands the widget's LogicHandler to the automatic binding
        // and then runs OnInit.
        Register(widget, LogicHandler, Owner);
        // Binding to the own object can't fail, while an id can be missing below it, which gives
        // null.
        if (name == "this")
            widget.Init(sceneObject!);
        else if (!widget.Init(name, sceneObject!))
            return null;
        return widget;
    }

    private T? Own<T>() where T : Component => sceneObject?.Get<T>();
}
