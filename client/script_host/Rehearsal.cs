using Mono.Cecil;
using Mono.Cecil.Cil;
using Utils;

namespace BrixGame.ScriptHost;

/// <summary>
/// Reads, checks, rewrites and writes one tiny class while the game still waits for its servers. Most of the time that the
/// real scripts would take is the runtime's, compiling the code that does these things; afterwards that is done.
/// </summary>
internal static class Rehearsal
{
    /// <summary>On a thread of its own: it shares nothing with the game, and nobody waits for it.</summary>
    public static void Start() => new Thread(Run) { IsBackground = true, Name = "script rehearsal" }.Start();

    private static void Run()
    {
        using var domain = new ScriptDomain();
        domain.RegisterCrossBindingAdaptor(new BrixModuleAdapter());
        domain.DelegateManager.RegisterConverter<Action, Action>(static call => call.Run);
        using var module = new ScriptModule(MakeSample(), domain);
        ScriptChecker.Check(module);
        ScriptRewriter.Rewrite(module);
        module.Write().Dispose();
    }

    /// <summary>A module with a little of everything that scripts have. It is never run.</summary>
    private static byte[] MakeSample()
    {
        using var module = ModuleDefinition.CreateModule("Sample", ModuleKind.Dll);
        var type = new TypeDefinition("", "Sample", TypeAttributes.Public, module.ImportReference(typeof(BrixModule)));
        var field = new FieldDefinition("hook", FieldAttributes.Private, module.ImportReference(typeof(SafeAction<int>)));
        var method = new MethodDefinition("Work", MethodAttributes.Public, module.TypeSystem.Void);
        module.Types.Add(type);
        type.Fields.Add(field);
        type.Fields.Add(new FieldDefinition("Count", FieldAttributes.Static | FieldAttributes.Literal, module.TypeSystem.Int32) { Constant = 1 });
        type.Methods.Add(method);
        type.Properties.Add(new PropertyDefinition("Hook", PropertyAttributes.None, field.FieldType) { SetMethod = method });
        type.CustomAttributes.Add(new CustomAttribute(module.ImportReference(typeof(UIControllerAttribute).GetConstructors()[0])));
        method.Parameters.Add(new ParameterDefinition("other", ParameterAttributes.None, type));
        method.Body.Variables.Add(new VariableDefinition(new ArrayType(type)));
        WriteCode(method, field);

        using var image = new MemoryStream();
        module.Write(image);
        return image.ToArray();
    }

    private static void WriteCode(MethodDefinition method, FieldDefinition field)
    {
        var (module, code) = (method.Module, method.Body.GetILProcessor());
        var end = code.Create(OpCodes.Ret);
        code.Emit(OpCodes.Ldarg_0);
        code.Emit(OpCodes.Ldflda, field);
        code.Emit(OpCodes.Call, module.ImportReference(typeof(SafeAction<int>).GetMethod(nameof(SafeAction<int>.SafeInvoke))));
        code.Emit(OpCodes.Ldstr, "text");
        code.Emit(OpCodes.Isinst, method.DeclaringType);
        code.Emit(OpCodes.Brfalse_S, end);
        code.Emit(OpCodes.Ldftn, method);
        code.Emit(OpCodes.Newobj, module.ImportReference(typeof(Action).GetConstructors()[0]));
        code.Emit(OpCodes.Call, module.ImportReference(typeof(Array).GetMethod(nameof(Array.Empty))!.MakeGenericMethod(typeof(int))));
        code.Emit(OpCodes.Call, method);
        code.Append(end);
    }
}
