using System.Reflection;
using Stage;

namespace BrixGame;

/// <summary>Knows the logic of every screen, and binds marked fields to widgets.</summary>
public static class UILogicFact
{
    private const BindingFlags Instance = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private static readonly Dictionary<Type, (FieldInfo Field, UIControllerAttribute Mark)[]> markedFields = [];

    /// <summary>Gives every marked field of a screen or widget a new widget for the object that its id names, with its click handler.</summary>
    public static void AutoBindUIAndLisenter<T>(T target, UILogicBase? logic, SceneObject root) where T : class
    {
        foreach (var (field, mark) in MarkedFieldsOf(target.GetType()))
        {
            var widget = (GameUIComponent)Activator.CreateInstance(field.FieldType)!;
            widget.LogicHandler = logic;
            if (!widget.Init(mark.ID, root))
                continue;
            logic?.AddComponent(widget);
            field.SetValue(target, widget);
            if (mark.Handler is { } name && target.GetType().GetMethod(name, Instance) is { } handler)
                widget.AddClickCallBack(handler.CreateDelegate<EventTriggerListener.VoidDelegate>(target));
        }
    }

    private static (FieldInfo Field, UIControllerAttribute Mark)[] MarkedFieldsOf(Type type)
    {
        if (!markedFields.TryGetValue(type, out var fields))
        {
            markedFields[type] = fields =
            [
                .. from field in type.GetFields(Instance)
                   let mark = field.GetCustomAttribute<UIControllerAttribute>(inherit: false)
                   where mark is not null
                   select (field, mark),
            ];
        }

        return fields;
    }
}
