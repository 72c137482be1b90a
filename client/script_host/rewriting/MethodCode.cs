using Mono.Cecil;
using Mono.Cecil.Cil;

namespace BrixGame.ScriptHost;

/// <summary>Changes the instructions of a method so that its jumps and its handlers of exceptions stay right.</summary>
internal sealed class MethodCode(MethodBody body)
{
    private static readonly Dictionary<OpCode, OpCode> farJumps = new()
    {
        [OpCodes.Br_S] = OpCodes.Br,
        [OpCodes.Brfalse_S] = OpCodes.Brfalse,
        [OpCodes.Brtrue_S] = OpCodes.Brtrue,
        [OpCodes.Beq_S] = OpCodes.Beq,
        [OpCodes.Bne_Un_S] = OpCodes.Bne_Un,
        [OpCodes.Bge_S] = OpCodes.Bge,
        [OpCodes.Bge_Un_S] = OpCodes.Bge_Un,
        [OpCodes.Bgt_S] = OpCodes.Bgt,
        [OpCodes.Bgt_Un_S] = OpCodes.Bgt_Un,
        [OpCodes.Ble_S] = OpCodes.Ble,
        [OpCodes.Ble_Un_S] = OpCodes.Ble_Un,
        [OpCodes.Blt_S] = OpCodes.Blt,
        [OpCodes.Blt_Un_S] = OpCodes.Blt_Un,
        [OpCodes.Leave_S] = OpCodes.Leave,
    };

    private readonly List<Instruction> result = [];

    public static Instruction Copy(Instruction step)
    {
        var copy = Instruction.Create(OpCodes.Nop);
        (copy.OpCode, copy.Operand) = (step.OpCode, step.Operand);
        return copy;
    }

    /// <summary>Puts instructions in front of the method's own. To be called before <see cref="Replace"/>.</summary>
    public void BeginWith(Instruction[] steps) => result.AddRange(steps);

    /// <param name="replace">Is asked for every instruction while all are still as they were; answers none for one that stays.</param>
    public void Replace(Func<Instruction, Instruction[]?> replace)
    {
        var steps = body.Instructions.ToArray();
        var replacements = Array.ConvertAll(steps, replace.Invoke);
        if (result.Count == 0 && Array.TrueForAll(replacements, static replacement => replacement is null))
            return;

        for (var i = 0; i < steps.Length; i++)
            Add(steps[i], replacements[i]);

        body.Instructions.Clear();
        foreach (var step in result)
            body.Instructions.Add(step);
    }

    /// <summary>Runs instructions on the value that lies below others on the stack. Those wait in locals meanwhile.</summary>
    public Instruction[] Below(TypeReference[] above, Instruction[] steps)
    {
        var locals = Array.ConvertAll(above, static type => new VariableDefinition(type is IModifierType modified ? modified.ElementType : type));
        var (put, take) = (new Instruction[locals.Length], new Instruction[locals.Length]);
        for (var i = 0; i < locals.Length; i++)
        {
            body.Variables.Add(locals[i]);
            put[^(i + 1)] = Instruction.Create(OpCodes.Stloc, locals[i]);
            take[i] = Instruction.Create(OpCodes.Ldloc, locals[i]);
        }

        return [.. put, .. steps, .. take];
    }

    // The old instruction becomes the first of the new ones: whatever pointed at it points at them.
    private void Add(Instruction step, Instruction[]? replacement)
    {
        result.Add(step);
        if (replacement is not null)
        {
            (step.OpCode, step.Operand) = (replacement[0].OpCode, replacement[0].Operand);
            result.AddRange(replacement.AsSpan(1));
        }
        else if (step.OpCode.OperandType == OperandType.ShortInlineBrTarget)
        {
            step.OpCode = farJumps[step.OpCode];
        }
    }
}
