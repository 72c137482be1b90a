/*
 * Lets objects of script classes with a base of the client travel as their proxies on the stack
 * and in locals. The outer Rewrite maps the locals, puts the attaching of the proxy in front of a
 * constructor, then has MethodCode ask the inner Rewrite about the old instructions one by one.
 * Where such an object is made or loaded as "this", it is exchanged for its proxy; where a field
 * or method of its class is used, the script object is fetched back. Operands are mapped in place,
 * so whatever needs a script class as type argument must read it before.
 */
using System.Reflection;
using Mono.Cecil;
using Mono.Cecil.Cil;
using static Mono.Cecil.Cil.Instruction;

namespace BrixGame.ScriptHost;

/// <summary>Rewrites the code of one method, instruction by instruction.</summary>
/// <param name="isRebased">Whether its class gets <see cref="ScriptObject"/> for its base.</param>
internal sealed class MethodRewriter(MethodDefinition method, bool isRebased, ScriptModule module, ScriptLinks links, ProxyTypes proxies)
{
    private static readonly ConstructorInfo newScriptObject = typeof(ScriptObject).GetConstructors(BindingFlags.Instance | BindingFlags.NonPublic)[0];

    private readonly MethodCode code = new(method.Body);

    /// <summary>The adaptor of the object on which the method runs; none if that has no proxy.</summary>
    private readonly CrossBindingAdaptor? ownAdaptor = method.HasThis ? module.AdaptorOf(method.DeclaringType) : null;

    private readonly bool startsRoutine = ScriptModule.RoutineOf(method) is not null;

    public void Rewrite()
    {
        // Locals take what the stack holds, so they need the proxies' types. Those that Below adds
        // later are made from types already mapped.
        foreach (var local in method.Body.Variables)
            local.VariableType = proxies.Map(local.VariableType);

        // Before all else: the values that fields start with are written through the proxy too.
        if (method.IsConstructor && ownAdaptor is not null)
            code.BeginWith([Create(OpCodes.Ldarg_0), .. Attach(ownAdaptor), Create(OpCodes.Pop)]);
        // The steps put in front are not asked about, so their Ldarg_0 still loads the bare script
        // object, which Attach takes. The method's own Ldarg_0 asks for the proxy, which must be
        // attached by then.
        code.Replace(Rewrite);
    }

    /// <summary>
    /// MethodCode overwrites the old instruction with the first of its replacements, so only a copy
    /// can stand further back among them.
    /// </summary>
    private static Instruction Again(Instruction step) => MethodCode.Copy(step);

    /// <summary>What takes the place of an instruction; none if it stays.</summary>
    private Instruction[]? Rewrite(Instruction step) => step switch
    {
        { OpCode.Code: Code.Ldarg_0 } when ownAdaptor is not null => [Again(step), .. ToProxy(method.DeclaringType)],
        { OpCode.Code: Code.Ret } when startsRoutine => [.. ToRoutineProxy(), Again(step)],
        { Operand: TypeReference type } => RewriteType(step, type),
        { Operand: FieldReference field } => RewriteField(step, field),
        { Operand: MethodReference called } => RewriteCall(step, called),
        _ => null,
    };

    private Instruction[]? RewriteType(Instruction step, TypeReference type)
    {
        var isDerived = module.HostBaseOf(type) is not null;
        switch (step.OpCode.Code)
        {
            // The class itself is meant, as what a widget is made of.
            case Code.Ldtoken when isDerived:
                return null;
            case Code.Isinst or Code.Castclass or Code.Unbox_Any when isDerived:
                // A proxy's class does not tell which script class stands behind it, so a helper
                // looks there. Its type argument therefore stays unmapped. The Castclass after it
                // lets null pass: a failed Isinst still gives null.
                var test = links.Call(step.OpCode.Code == Code.Isinst ? nameof(ScriptCalls.As) : nameof(ScriptCalls.Cast));
                return [Create(OpCodes.Call, new GenericInstanceMethod(test) { GenericArguments = { type } }), Create(OpCodes.Castclass, proxies.Map(type))];
            default:
                // The new operand is set in place; answering none only means that no instructions
                // are added.
                step.Operand = proxies.Map(type);
                return null;
        }
    }

    private Instruction[]? RewriteField(Instruction step, FieldReference field)
    {
        // Mapped first, so that the local for a stored value gets the proxy's type. A plain script
        // class stays the declaring type, as the steps below need.
        proxies.Map(field);
        if (module.HostBaseOf(field.DeclaringType) is null)
            return null;

        // Ldfld finds the object on top of the stack. Stfld finds proxy, value: the value waits in
        // a local while the proxy gives way to its script object. Static fields have no object to
        // exchange.
        return step.OpCode.Code switch
        {
            Code.Ldfld or Code.Ldflda => [.. ToScriptObject(field.DeclaringType), Again(step)],
            Code.Stfld => [.. code.Below([field.FieldType], ToScriptObject(field.DeclaringType)), Again(step)],
            _ => null,
        };
    }

    private Instruction[]? RewriteCall(Instruction step, MethodReference called)
    {
        // Asked before the mapping, which would put the proxy's class in the place of a script
        // class as type argument; the redirection makes its widget from the script class.
        if (module.RedirectionOf(called) is { } redirection)
            return Redirect(called, redirection);

        proxies.Map(called);
        if (ScriptModule.MakesCallback(step))
            return MakeCallback(step, called.DeclaringType);
        // The base is now ScriptObject, so its constructor must run instead. Ldarg_0 has loaded
        // the proxy if there is an adaptor, hence the way back to the script object, which must
        // lie on top of the stack.
        if (isRebased && step.OpCode.Code == Code.Call && called.Name == ".ctor" && called.DeclaringType.FullName == method.DeclaringType.BaseType.FullName)
            return [.. ownAdaptor is null ? [] : ToScriptObject(method.DeclaringType), Create(OpCodes.Call, links.Method(newScriptObject))];
        if (!called.HasThis || module.HostBaseOf(called.DeclaringType) is null)
            return null;

        var owner = called.DeclaringType;
        // A call with two arguments finds proxy, a, b: b and a go to locals, the proxy becomes the
        // script object, then a and b are loaded again.
        return step.OpCode.Code switch
        {
            Code.Newobj => [Again(step), .. ToProxy(owner)],
            Code.Ldftn => [.. ToScriptObject(owner), Again(step)],
            // The object stands there twice: as the delegate's target, and to find the method.
            Code.Ldvirtftn => [Create(OpCodes.Pop), .. ToScriptObject(owner), Create(OpCodes.Dup), Again(step)],
            _ => [.. code.Below([.. called.Parameters.Select(parameter => ScriptModule.AsUsed(parameter.ParameterType, called))], ToScriptObject(owner)), Again(step)],
        };
    }

    /// <summary>
    /// The arguments already on the stack become the helper's first parameters; the type handle and
    /// the redirection are pushed after them. The last parameter decides the helper: EnsureSize,
    /// with its int, takes RedirectWithNumber.
    /// </summary>
    private Instruction[] Redirect(MethodReference called, Redirection redirection)
    {
        var typeArgument = called is GenericInstanceMethod { GenericArguments: [var only] } ? only : null;
        var helper = called.Parameters switch
        {
            [] => nameof(ScriptCalls.Redirect),
            [.., { ParameterType.MetadataType: MetadataType.Int32 }] => nameof(ScriptCalls.RedirectWithNumber),
            _ => nameof(ScriptCalls.RedirectWithObject),
        };
        // The helpers always leave an object. Unbox_Any casts a reference or unboxes a value; for
        // a void method the object is dropped, else the stack would be one too high.
        var hasResult = called.ReturnType.MetadataType != MetadataType.Void;
        return
        [
            typeArgument is null ? Create(OpCodes.Call, links.Call(nameof(ScriptCalls.NoTypeArgument))) : Create(OpCodes.Ldtoken, typeArgument),
            Create(OpCodes.Ldsfld, links.Field(redirection)),
            Create(OpCodes.Call, links.Call(helper)),
            hasResult ? Create(OpCodes.Unbox_Any, proxies.Map(ScriptModule.AsUsed(called.ReturnType, called))) : Create(OpCodes.Pop),
        ];
    }

    /// <summary>
    /// Target and method pointer are on the stack. A converter has them made into its callable type
    /// first, then converted and cast to the client's; a shape keeps the delegate and only counts
    /// it.
    /// </summary>
    private Instruction[]? MakeCallback(Instruction step, TypeReference type) => module.MakerOf(type) switch
    {
        DelegateConverter converter =>
        [
            Create(OpCodes.Newobj, links.Method(converter.CallableType.GetConstructors()[0])),
            Create(OpCodes.Ldsfld, links.Field(converter)),
            Create(OpCodes.Call, links.Call(nameof(ScriptCalls.Convert))),
            Create(OpCodes.Castclass, type),
        ],
        // What has a shape is the client's own kind of callback as it is.
        DelegateShape shape => [Again(step), Create(OpCodes.Ldsfld, links.Field(shape)), Create(OpCodes.Call, links.Call(nameof(ScriptCalls.Count)))],
        _ => null,
    };

    private Instruction[] Attach(CrossBindingAdaptor adaptor) =>
    [
        Create(OpCodes.Ldsfld, links.Field(module.Domain)),
        Create(OpCodes.Ldsfld, links.Field(adaptor)),
        Create(OpCodes.Call, links.Call(nameof(ScriptCalls.Attach))),
    ];

    /// <summary>
    /// The method returns a script object under its declared type: the first cast suits Attach, the
    /// last restores that type.
    /// </summary>
    private Instruction[] ToRoutineProxy() =>
        [Create(OpCodes.Castclass, links.Type(typeof(ScriptObject))), .. Attach(module.Domain.RoutineAdaptor!), Create(OpCodes.Castclass, method.ReturnType)];

    private Instruction[] ToProxy(TypeReference scriptClass) =>
        [Create(OpCodes.Call, links.Call(nameof(ScriptCalls.ProxyOf))), Create(OpCodes.Castclass, proxies.Map(scriptClass))];

    /// <summary>
    /// Needs a proxy on top of the stack and a class that has an adaptor. On null the Callvirt
    /// throws, as using the member itself would.
    /// </summary>
    private Instruction[] ToScriptObject(TypeReference scriptClass)
    {
        var getter = module.AdaptorOf(scriptClass)!.AdaptorType.GetProperty(nameof(IScriptProxy.ScriptInstance))!.GetMethod!;
        return [Create(OpCodes.Callvirt, links.Method(getter)), Create(OpCodes.Castclass, scriptClass)];
    }
}
