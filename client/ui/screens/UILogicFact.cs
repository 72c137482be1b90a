using System.Reflection;
using BrixGame.ScriptHost;
using Stage;

namespace BrixGame;

/// <summary>Knows the logic of every screen, and binds marked fields to widgets.</summary>
public static class UILogicFact
{
    private const BindingFlags Instance = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private static readonly Dictionary<string, Type> uihandlers = [];
    private static readonly Dictionary<string, Type> uihandlersScript = [];
    private static readonly Dictionary<Type, MarkedField[]> markedFields = [];

    /// <summary>Registers the logics of the game itself.</summary>
    public static void Initialize() => Register(typeof(UILogicFact).Assembly.GetTypes().Where(static type => type.IsAssignableTo(typeof(UILogicBase))), uihandlers);

    /// <summary>Registers the logics of the scripts; they come before the game's own.</summary>
    public static void InitializeScriptRuntime(ScriptDomain domain) =>
        Register(domain.Types.Where(type => domain.HostBaseOf(type) == typeof(UILogicBase)), uihandlersScript);

    /// <summary>Registers one logic of the game, unless the template has one.</summary>
    public static void RegUILogic(string templateName, Type logic) => uihandlers.TryAdd(templateName, logic);

    /// <summary>The game's own logic for a template.</summary>
    public static Type? GetInfo(string templateName) => uihandlers.GetValueOrDefault(templateName);

    /// <summary>Gives a loaded screen its logic. Screens without one are shown all the same.</summary>
    public static void MakeUILogic(Frame frame)
    {
        if (createLogic(frame) is not { } logic)
            return;

        frame.LogicHandler = logic;
        UILogicBase.Tell(logic, frame.SceneObject, static (logic, root) => logic.Init((SceneObject)root!));
    }

    public static UILogicBase? createLogic(Frame frame)
    {
        var isScript = uihandlersScript.TryGetValue(frame.ResName, out var type);
        if (!isScript && !uihandlers.TryGetValue(frame.ResName, out type))
            return null;

        var logic = (UILogicBase)ScriptObject.Instantiate(type!);
        logic.Frame = frame;
        if (!isScript)
            logic.ScriptHandle = frame.ScriptHandle;

        return logic;
    }

    /// <summary>Gives every marked field of a screen or widget a new widget for the object that its id names, with its click handler.</summary>
    /// <remarks>A field whose object is missing from the template stays as it is.</remarks>
    public static void AutoBindUIAndLisenter<T>(T target, UILogicBase? logic, SceneObject root)
        where T : class
    {
        // The fields of a script class are not on its proxy.
        var owner = ScriptObject.Behind(target)!;
        foreach (var (field, type, id, handler) in MarkedFieldsOf(owner.GetType()))
        {
            var widget = (GameUIComponent)ScriptObject.Instantiate(type);
            widget.LogicHandler = logic;
            if (!widget.Init(id, root))
                continue;

            logic?.AddComponent(widget);
            (target as GameUIComponent)?.Adopt(widget);
            field.SetValue(owner, widget);
            if (handler is not null)
                widget.AddClickCallBack(handler.CreateDelegate<EventTriggerListener.VoidDelegate>(owner));
        }
    }

    private static void Register(IEnumerable<Type> types, Dictionary<string, Type> handlers)
    {
        foreach (var type in types)
        {
            foreach (var mark in type.GetCustomAttributes<UILogicHandlerAttribute>(inherit: false))
                handlers.TryAdd(mark.TemplateName, type);
        }
    }

    // Looked up once for a class: most widgets have no marked fields, and there are hundreds of them in a screen.
    private static MarkedField[] MarkedFieldsOf(Type type)
    {
        if (!markedFields.TryGetValue(type, out var fields))
        {
            markedFields[type] = fields =
            [
                .. from field in type.GetFields(Instance)
                   let mark = field.GetCustomAttribute<UIControllerAttribute>(inherit: false)
                   where mark is not null
                   let widgetType = field.GetCustomAttribute<ScriptClassAttribute>()?.Written ?? field.FieldType
                   select new MarkedField(field, widgetType, mark.ID, mark.Handler is null ? null : type.GetMethod(mark.Handler, Instance)),
            ];
        }

        return fields;
    }

    private readonly record struct MarkedField(FieldInfo Field, Type WidgetType, string Id, MethodInfo? Handler);
}
