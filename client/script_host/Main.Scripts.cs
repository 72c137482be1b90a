/*
 * Tells a script domain how its code and the compiled client meet. InitScriptRuntime takes the
 * domain through adaptors, delegate shapes, delegate converters and method redirections; these
 * steps keep nothing in this class, so the whole result lives in the domain and its
 * DelegateManager. A shape is an Action or Func type, and a converter makes the delegate type that
 * client code asks for out of a callback of such a shape. A redirection pairs a client method,
 * found by reflection, with a handler in HostRedirections. The tables are written by hand and have
 * to follow the client's signatures when those change.
 */
using System.ComponentModel;
using System.Numerics;
using System.Reflection;
using BrixGame.Net;
using BrixGame.ScriptHost;
using msg;
using Stage;
using Utils;
using static BrixGame.EventTriggerListener;
using WidgetAdaptor = BrixGame.GameUIComponentAdapter.Adaptor;

namespace BrixGame;

/// <content>Everything by which scripts and client reach each other, but for the members that are marked for the scripts.</content>
public sealed partial class Main
{
    /// <summary>Prepares a domain, once, before any of its scripts run.</summary>
    [NativeOnly]
    public static void InitScriptRuntime(ScriptDomain domain)
    {
        // The port is read just when the service is switched on. The service starts before the
        // registrations below.
        if (LaunchOptions.Current.ScriptDebugServiceEnabled)
            domain.StartDebugService(LaunchOptions.Current.ScriptDebugServicePort);

        // The manager belongs to this domain, so what is registered here does not reach another
        // one; a second domain needs its own call of this method.
        var delegates = domain.DelegateManager;
        RegisterAdaptors(domain);
        RegisterShapes(delegates);
        RegisterConverters(delegates);
        RegisterRedirections(domain);
        // The lambda does not run the callback: it returns a delegate bound to the Run method of
        // the call object. The first type argument is the delegate that the client wants, the
        // second the shape it is made from.
        delegates.RegisterConverter<Action<Scene, SceneLoadMode>, Action<Scene, SceneLoadMode>>(static call => call.Run);
        // A delegate with a result goes through Ask, whose last type argument is that result. The
        // arguments are spelled out because C# cannot infer a result type from a method group,
        // while those of Run follow from the delegate's parameters.
        delegates.RegisterConverter<Comparison<DItem>, Func<DItem, DItem, int>>(static call => call.Ask<DItem, DItem, int>);
        delegates.RegisterShape(typeof(Action<string, object>));
    }

    private static void RegisterAdaptors(ScriptDomain domain)
    {
        // The adaptors are made anew at each call, so two domains do not share an instance. The
        // type nested in GameUIComponentAdapter is the WidgetAdaptor that the shapes and
        // converters below name.
        CrossBindingAdaptor[] adaptors =
        [
            new BrixModuleAdapter(), new UILogicBaseAdapter(), new GameUIComponentAdapter(), new GameCheckBoxAdapter(),
            new GameLabelComponentAdapter(), new GamePanelExpanderAdapter(), new GameButtonAdapter(), new RoutineAdapter(),
            new GameTileAdapter(), new ReuseScrollObjectAdapter(), new BuildingAdapter(), new DragItemAdapter(),
        ];
        foreach (var adaptor in adaptors)
            domain.RegisterCrossBindingAdaptor(adaptor);
    }

    private static void RegisterShapes(DelegateManager delegates)
    {
        // An entry stands for one exact signature, and the order of its parameters counts:
        // Action<string, int> and Action<int, string> are two entries. In a Func the last type is
        // the result, so Func<int, string> takes an int and returns a string. GameUIComponent and
        // WidgetAdaptor are different types here as well, which is why Action<GameUIComponent,
        // int> and Action<WidgetAdaptor, int> both appear. A new kind of callback gets its own
        // line, even when a similar one is present.
        Type[] shapes =
        [
            typeof(Action<long>),
            typeof(Action<bool>),
            typeof(Action<int>),
            typeof(Action<string>),
            typeof(Action<object>),
            typeof(Action<float>),
            typeof(Action<Vector3>),
            typeof(Action<UILogicBase>),
            typeof(Action<SceneObject>),
            typeof(Action<TimeSpan>),
            typeof(Action<Action<int>>),
            typeof(Action<DLeagueInfo>),
            typeof(Action<SCLeagueDoDonate>),
            typeof(Action<DLeagueMemberInfo>),
            typeof(Action<TouchGesture>),
            typeof(Action<Vector2>),
            typeof(Action<Building>),
            typeof(Action<List<long>>),
            typeof(Action<List<int>>),
            typeof(Action<List<DChatInfo>>),
            typeof(Action<CommonSpeedUpConfig>),
            typeof(Action<CSChatMsg>),
            typeof(Action<AchievementInfo>),
            typeof(Action<List<DAchievement>>),
            typeof(Action<WidgetAdaptor>),
            typeof(Action<byte[]>),
            typeof(Action<int, byte[], int>),
            typeof(Action<int, int>),
            typeof(Action<int, bool>),
            typeof(Action<long, int>),
            typeof(Action<string, string>),
            typeof(Action<int, string>),
            typeof(Action<float, bool>),
            typeof(Action<Vector3, Vector3>),
            typeof(Action<List<DItem>, long>),
            typeof(Action<Vector3, bool>),
            typeof(Action<PlayerProperty, object>),
            typeof(Action<Vector2, float>),
            typeof(Action<Vector2, ConfItem>),
            typeof(Action<Events.SETTING_PARAM, float>),
            typeof(Action<Vector3, string>),
            typeof(Action<INFO_FUNCTION_TYPE>),
            typeof(Action<int, int, int>),
            typeof(Action<long, int, int>),
            typeof(Action<long, long>),
            typeof(Action<string, Bundle>),
            typeof(Action<string, StageObject>),
            typeof(Action<TimeSpan, bool>),
            typeof(Action<SceneObject, PointerEvent>),
            typeof(Action<int, long, DManufacture>),
            typeof(Action<Vector3, Vector3, bool>),
            typeof(Action<string, int, int>),
            typeof(Action<int, long, string>),
            typeof(Action<long, long, int>),
            typeof(Action<int, long, string, long>),
            typeof(Action<long, int, string>),
            typeof(Action<string, string, bool, bool>),
            typeof(Action<object, AsyncCompletedEventArgs>),
            typeof(Action<object, object>),
            typeof(Action<SceneObject, int>),
            typeof(Action<string, bool>),
            typeof(Action<string, bool, bool>),
            typeof(Action<string, int>),
            typeof(Action<WidgetAdaptor, int>),
            typeof(Action<GameUIComponent, int>),
            typeof(Action<SceneObject, Vector2, Vector2>),
            typeof(Action<SceneObject, Vector2>),
            typeof(Action<GameUIEffect>),
            typeof(Action<Vector2, GameUIComponent>),
            typeof(Action<Vector2, Vector2, GameUIComponent>),
            typeof(Action<GameUIComponent, Vector2>),
            typeof(Action<bool, string, string>),
            typeof(Action<WidgetAdaptor, bool, bool>),
            typeof(Action<Vector2, WidgetAdaptor>),
            typeof(Action<object, WidgetAdaptor>),
            typeof(Action<ConfLanguage>),
            typeof(Func<bool, float>),
            typeof(Action<eSessionChannelType>),
            typeof(Action<CloseEvent>),
            typeof(Action<Scene, SceneLoadMode>),
            typeof(Action<HeadUIConfig>),
            typeof(Action<List<ItemEx>, float>),
            typeof(Func<DItem, DItem, int>),
            typeof(Action<UILogicBase, GameUIComponent, Vector3, ConfItem>),
            typeof(Func<List<DMail>>),
            typeof(Func<int>),
            typeof(Func<bool>),
            typeof(Func<float>),
            typeof(Func<string>),
            typeof(Func<object>),
            typeof(Func<int, ConfItem>),
            typeof(Func<Vector2, Vector3>),
            typeof(Func<string, bool>),
            typeof(Func<float, float>),
            typeof(Func<int, int>),
            typeof(Func<int, string>),
            typeof(Func<List<DItem>>),
            typeof(Func<Canvas>),
            typeof(Func<List<DChatInfo>>),
            typeof(Func<SceneObject, WidgetAdaptor>),
            typeof(Func<AchievementInfo, AchievementInfo, int>),
            typeof(Func<List<DFriendInfo>>),
            typeof(Func<long>),
            typeof(Func<ReuseScrollObject>),
            typeof(Func<int, int, int>),
            typeof(Func<WidgetAdaptor, bool>),
            typeof(Func<ScriptObject, bool>),
            typeof(Func<WidgetAdaptor, WidgetAdaptor, int>),
            typeof(Func<ScriptObject, ScriptObject, int>),
            typeof(Func<ChatLog, ChatLog, int>),
            typeof(Action<ConfPayCharge>),
            typeof(Action<PaymentSkuDetails>),
            typeof(Func<ConfPayCharge, PaymentSkuDetails>),
            typeof(Action<Dictionary<string, string>>),
            typeof(Func<long, AchievementInfo>),
            typeof(Func<Dictionary<long, AchievementInfo>>),
            typeof(Func<FB_SHARE_TYPE, int, bool>),
            typeof(Action<FB_SHARE_TYPE, Transform, UILogicBase, Action>),
            typeof(Action<bool, string>),
            typeof(Action<bool, ConfPayCharge>),
            typeof(Func<ConfTechnologySkills, int, bool, ConfTechnologyUpgrade>),
            typeof(Action<int, WidgetAdaptor>),
        ];
        foreach (var shape in shapes)
            delegates.RegisterShape(shape);
    }

    // The stage has no delegate types of its own: its callbacks are plain actions.
    private static void RegisterConverters(DelegateManager delegates)
    {
        // Comparison<ChatLog> and the Func beside it take and return the same types, yet .NET does
        // not cast one delegate type to another. That is why named delegate types have converters
        // of their own, even where the signatures agree.
        delegates.RegisterConverter<Comparison<ChatLog>, Func<ChatLog, ChatLog, int>>(static call => call.Ask<ChatLog, ChatLog, int>);
        delegates.RegisterConverter<WaitCallback, Action<object>>(static call => call.Run);
        delegates.RegisterConverter<AsyncCompletedEventHandler, Action<object, AsyncCompletedEventArgs>>(static call => call.Run);
        // Here both type arguments are the same type, and the callback still goes through Run. The
        // entries for Action<string>, Action<bool> and Func<ScriptObject, int> are of this kind
        // too.
        delegates.RegisterConverter<Action, Action>(static call => call.Run);
        // The two sides need not name the same types: the shape returns a WidgetAdaptor, while Ask
        // is typed with GameUIComponent for the delegate that Cyclorect takes.
        delegates.RegisterConverter<Cyclorect.CreateUIComponent, Func<SceneObject, WidgetAdaptor>>(static call => call.Ask<SceneObject, GameUIComponent>);
        delegates.RegisterConverter<Cyclorect.templateCountDelegate, Func<int, int>>(static call => call.Ask<int, int>);
        delegates.RegisterConverter<Cyclorect.templateNameDelegate, Func<int, string>>(static call => call.Ask<int, string>);
        // This VoidDelegate is nested in Cyclorect and passes a component and an int. The bare
        // VoidDelegate further down comes from EventTriggerListener through the static using and
        // passes a SceneObject alone, so the qualifier must stay.
        delegates.RegisterConverter<Cyclorect.VoidDelegate, Action<GameUIComponent, int>>(static call => call.Run);
        delegates.RegisterConverter<Comparison<AchievementInfo>, Func<AchievementInfo, AchievementInfo, int>>(static call => call.Ask<AchievementInfo, AchievementInfo, int>);
        delegates.RegisterConverter<BoolDelegate, Action<SceneObject, bool>>(static call => call.Run);
        delegates.RegisterConverter<VoidDelegate, Action<SceneObject>>(static call => call.Run);
        delegates.RegisterConverter<Comparison<ScriptObject>, Func<ScriptObject, ScriptObject, int>>(static call => call.Ask<ScriptObject, ScriptObject, int>);
        delegates.RegisterConverter<PointerEvent2Delegate, Action<SceneObject, PointerEvent>>(static call => call.Run);
        delegates.RegisterConverter<Action<string>, Action<string>>(static call => call.Run);
        delegates.RegisterConverter<EventDelegate.Callback, Action>(static call => call.Run);
        // A Predicate is a function to bool, so bool is written as the last type argument of Ask.
        delegates.RegisterConverter<Predicate<ScriptObject>, Func<ScriptObject, bool>>(static call => call.Ask<ScriptObject, bool>);
        delegates.RegisterConverter<Predicate<WidgetAdaptor>, Func<WidgetAdaptor, bool>>(static call => call.Ask<WidgetAdaptor, bool>);
        delegates.RegisterConverter<Action<bool>, Action<bool>>(static call => call.Run);
        // The names are easily confused: VectorDelegate passes one Vector2 after the object,
        // Vector2Delegate passes two.
        delegates.RegisterConverter<VectorDelegate, Action<SceneObject, Vector2>>(static call => call.Run);
        delegates.RegisterConverter<Vector2Delegate, Action<SceneObject, Vector2, Vector2>>(static call => call.Run);
        delegates.RegisterConverter<PointerEvent2Delegate, Action<SceneObject, PointerEvent>>(static call => call.Run);
        delegates.RegisterConverter<Func<ScriptObject, int>, Func<ScriptObject, int>>(static call => call.Ask<ScriptObject, int>);
    }

    private static void RegisterRedirections(ScriptDomain domain)
    {
        // With these flags GetMethods returns non-public instance methods too and leaves static
        // ones out. Without arguments, as for GameUIComponent below, it returns the public ones,
        // static or not.
        const BindingFlags OfInstances = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

        // All overloads that pass the filter share one handler, so the handler has to serve each
        // of them. When nothing passes, the loop does nothing and raises no error: after a
        // renaming of Make, the redirection would be lost silently.
        foreach (var method in typeof(GameUIComponent).GetMethods().Where(MakesById))
            domain.RegisterRedirection(method, HostRedirections.Make);
        foreach (var method in typeof(UILogicBase).GetMethods(OfInstances).Where(MakesById))
            domain.RegisterRedirection(method, HostRedirections.UILogicMake);
        // GetMethod by name alone expects a single public method of that name. A second public
        // overload would make it throw AmbiguousMatchException and stop the preparation of the
        // domain; the same goes for GetChild and for the three logging methods below.
        domain.RegisterRedirection(typeof(GameUIContainer).GetMethod(nameof(GameUIContainer.EnsureSize))!, HostRedirections.EnsureSize);
        domain.RegisterRedirection(typeof(GameUIContainer).GetMethod(nameof(GameUIContainer.GetChild))!, HostRedirections.GetChild);
        // AddChild is picked by a filter instead of GetMethod, so several overloads do no harm.
        // Just the generic definitions are redirected; a plain AddChild keeps running as it is.
        // The name is a string here, so a renaming will not be caught by the compiler.
        foreach (var method in typeof(GameUIContainer).GetMethods(OfInstances).Where(static method => method is { Name: "AddChild", IsGenericMethodDefinition: true }))
            domain.RegisterRedirection(method, HostRedirections.AddChild);
        domain.RegisterRedirection(typeof(D).GetMethod(nameof(D.log))!, HostRedirections.DLog);
        domain.RegisterRedirection(typeof(D).GetMethod(nameof(D.warn))!, HostRedirections.DWarn);
        domain.RegisterRedirection(typeof(D).GetMethod(nameof(D.error))!, HostRedirections.DError);

        // The list pattern demands exactly one parameter, and it must be a string: Make(string)
        // passes, while Make() and Make(string, bool) do not. Generic and plain overloads are both
        // accepted.
        static bool MakesById(MethodInfo method) => method.Name == "Make" && method.GetParameters() is [var id] && id.ParameterType == typeof(string);
    }
}
