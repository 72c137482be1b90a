using System.Reflection;
using Mono.Cecil;
using FieldAttributes = Mono.Cecil.FieldAttributes;
using TypeAttributes = Mono.Cecil.TypeAttributes;

namespace BrixGame.ScriptHost;

/// <summary>How rewritten code names things of the client: its types, its methods, and the domain and registrations themselves.</summary>
internal sealed class ScriptLinks
{
    /// <summary>The class that is added to the scripts, with a static field for every object that they are linked to.</summary>
    private const string Holder = "<Links>";

    private readonly ModuleDefinition module;
    private readonly TypeDefinition holder;
    private readonly Dictionary<object, FieldDefinition> fields = [];
    private readonly Dictionary<Type, TypeReference> types = [];
    private readonly Dictionary<MethodBase, MethodReference> methods = [];

    public ScriptLinks(ModuleDefinition module)
    {
        this.module = module;
        holder = new TypeDefinition("", Holder, TypeAttributes.Abstract | TypeAttributes.Sealed, module.TypeSystem.Object);
        module.Types.Add(holder);
    }

    public TypeReference Type(Type type) => types.TryGetValue(type, out var known) ? known : types[type] = module.ImportReference(type);

    public MethodReference Method(MethodBase method) => methods.TryGetValue(method, out var known) ? known : methods[method] = module.ImportReference(method);

    /// <summary>A method of <see cref="ScriptCalls"/>.</summary>
    public MethodReference Call(string name) => Method(typeof(ScriptCalls).GetMethod(name)!);

    /// <summary>The field in which the scripts will find that object.</summary>
    public FieldDefinition Field(object thing)
    {
        if (fields.TryGetValue(thing, out var field))
            return field;

        field = new FieldDefinition($"link{fields.Count}", FieldAttributes.Public | FieldAttributes.Static, Type(thing.GetType()));
        holder.Fields.Add(field);
        return fields[thing] = field;
    }

    /// <summary>Puts the objects into their fields, once the scripts are loaded.</summary>
    public void Fill(Assembly scripts)
    {
        var loaded = scripts.GetType(Holder)!;
        foreach (var (thing, field) in fields)
            loaded.GetField(field.Name)!.SetValue(null, thing);
    }
}
