using Stage;

namespace BrixGame;

/// <content>Makes the widgets of a screen. One whose object does not exist is not returned.</content>
public partial class GameUIComponent
{
    /// <summary>Makes a widget for the object that the id names below this one's.</summary>
    /// <remarks>An id that is written into the call must stand in the template: the content is checked for it.</remarks>
    public T? Make<T>(string id) where T : GameUIComponent, new() => Make<T>(id, sceneObject!);

    public T? Make<T>(string id, SceneObject root) where T : GameUIComponent, new() => Make<T>(id, root, LogicHandler, this);

    /// <summary>Makes a widget for an object that the template may leave out.</summary>
    public T? MakeOptional<T>(string id) where T : GameUIComponent, new() => Make<T>(id);

    /// <summary>Makes a widget for the object itself.</summary>
    public T? Make<T>(SceneObject root) where T : GameUIComponent, new() => MakeC(root, new T());

    /// <summary>Binds a widget that exists already to the object.</summary>
    public T? MakeC<T>(SceneObject root, T com) where T : GameUIComponent
    {
        Make(com, root, LogicHandler, Owner);
        return com;
    }

    public static T? Make<T>(string id, SceneObject root, UILogicBase? logic, GameUIComponent? parent) where T : GameUIComponent, new()
    {
        var com = new T();
        Make(com, id, root, logic, parent);
        return com.sceneObject ? com : null;
    }

    public static T? Make<T>(SceneObject root, UILogicBase? logic, GameUIComponent? parent) where T : GameUIComponent, new()
    {
        var com = new T();
        Make(com, root, logic, parent);
        return com;
    }

    public static void Make(GameUIComponent com, string id, SceneObject root, UILogicBase? logic, GameUIComponent? parent)
    {
        Register(com, logic, parent);
        com.Init(id, root);
    }

    public static void Make(GameUIComponent com, SceneObject root, UILogicBase? logic, GameUIComponent? parent)
    {
        Register(com, logic, parent);
        com.Init(root);
    }

    /// <summary>A widget around a new copy of one of the game's built-in templates, not bound yet.</summary>
    public static T CreateInstance<T>(string id) where T : GameUIComponent, new() =>
        new() { sceneObject = BuiltIn.Load<Template>(id)?.Create() };

    /// <summary>The widget that registered for touches on the object.</summary>
    public static GameUIComponent? ToGameUIComponent(SceneObject? sceneObject) => BrixGuiExtensions.ToGameUIComponent(sceneObject);

    private static void Register(GameUIComponent com, UILogicBase? logic, GameUIComponent? parent)
    {
        parent?.Adopt(com);
        if (logic is null)
            return;
        com.LogicHandler = logic;
        logic.AddComponent(com);
    }
}
