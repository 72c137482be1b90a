using BrixGame;
using Mono.Cecil;
using Mono.Cecil.Cil;

namespace Builder.Widgets;

/// <summary>Which objects the screens and widgets ask of their templates, read out of their compiled code: so the list is always complete.</summary>
/// <remarks>
/// An ask is a marked field, or a call with the id written into it: <c>Make&lt;GameButton&gt;("Window:Close")</c>, <c>LMakeGameButton("Window:Close")</c>.
/// Ids that are put together while the game runs are not found.
/// </remarks>
internal sealed class WidgetCode
{
    private readonly Dictionary<string, List<WidgetAsk>> asks = [];

    /// <summary>The screens' classes by the templates that they belong to.</summary>
    public List<(string Template, string Class)> Screens { get; } = [];

    /// <summary>The classes that ask for something.</summary>
    public IEnumerable<string> Classes => asks.Keys;

    /// <summary>What a class and its bases ask for.</summary>
    public IReadOnlyList<WidgetAsk> AsksOf(string type) =>
        [.. Bases.TryGetValue(type, out var parent) ? AsksOf(parent) : [], .. asks.GetValueOrDefault(type) ?? []];

    /// <summary>The base of every screen and widget class.</summary>
    public Dictionary<string, string> Bases { get; } = [];

    /// <exception cref="BadImageFormatException">The file is no assembly.</exception>
    public void Add(string assembly)
    {
        using var resolver = new DefaultAssemblyResolver();
        resolver.AddSearchDirectory(AppContext.BaseDirectory);
        using var read = AssemblyDefinition.ReadAssembly(assembly, new ReaderParameters { AssemblyResolver = resolver });
        foreach (var type in read.MainModule.GetTypes())
            Read(type);
    }

    private void Read(TypeDefinition type)
    {
        // What a lambda asks for, the class around it does.
        var owner = type;
        while (owner.DeclaringType is not null && !IsAsker(owner))
            owner = owner.DeclaringType;
        if (!IsAsker(owner))
            return;

        if (type.BaseType is { } parent)
            Bases[type.FullName] = parent.FullName;
        foreach (var mark in type.CustomAttributes)
            if (mark.AttributeType.Name == nameof(UILogicHandlerAttribute))
                Screens.Add(((string)mark.ConstructorArguments[0].Value, type.FullName));

        var found = new List<WidgetAsk>();
        foreach (var field in type.Fields)
            foreach (var mark in field.CustomAttributes)
                if (mark.AttributeType.Name == nameof(UIControllerAttribute))
                    found.Add(new WidgetAsk((string)mark.Properties.First(static p => p.Name == nameof(UIControllerAttribute.ID)).Argument.Value, field.FieldType.FullName, true));
        foreach (var method in type.Methods)
            if (method.HasBody)
                found.AddRange(method.Body.Instructions.Select(ReadCall).OfType<WidgetAsk>());
        if (found.Count == 0)
            return;
        if (!asks.TryGetValue(owner.FullName, out var all))
            asks[owner.FullName] = all = [];
        all.AddRange(found);
    }

    private static bool IsAsker(TypeDefinition type)
    {
        for (var at = type; at is not null; at = at.BaseType?.Resolve())
            if (at.FullName is "BrixGame.UILogicBase" or "BrixGame.GameUIComponent")
                return true;
        return false;
    }

    private static WidgetAsk? ReadCall(Instruction at)
    {
        if (at.OpCode.Code is not (Code.Call or Code.Callvirt) || at.Operand is not MethodReference method)
            return null;
        var widget = (method as GenericInstanceMethod)?.GenericArguments[0].FullName;
        if (method.Name is "AddChild" or "EnsureSize" && widget is not null)
            return new WidgetAsk("", widget, false);
        if (method.Parameters.Count != 1 || at.Previous is not { OpCode.Code: Code.Ldstr, Operand: string id } text)
            return null;

        widget = method.Name switch
        {
            "Make" => widget,
            "SetCloseBtnID" => "BrixGame.GameButton",
            _ when method.Name.StartsWith("LMake", StringComparison.Ordinal) => "BrixGame." + method.Name["LMake".Length..],
            _ => null,
        };
        return widget is null ? null : new WidgetAsk(id, widget, text.Previous?.OpCode.Code == Code.Ldarg_0);
    }
}
