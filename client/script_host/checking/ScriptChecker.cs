namespace BrixGame.ScriptHost;

/// <summary>Holds the scripts to their rules, which are those under which the rewriting keeps their meaning.</summary>
/// <remarks>It guards against mistakes, not against a hostile assembly: that is what the signature is for.</remarks>
internal static class ScriptChecker
{
    public static IReadOnlyCollection<string> Check(ScriptModule module)
    {
        var breaches = new Breaches();
        var (types, classes) = (new TypeRules(module, breaches), new ClassRules(module, breaches));
        var code = new CodeRules(module, types, breaches);
        foreach (var type in module.Types)
        {
            classes.Check(type);
            types.CheckDeclarations(type);
            foreach (var method in type.Methods)
            {
                if (method.HasBody)
                    code.Check(method);
            }
        }

        return breaches.All;
    }
}
