namespace BrixGame.ScriptHost;

/// <summary>The scripts break a rule or do not load. None of their code has run.</summary>
public sealed class ScriptsRefusedException(IEnumerable<string> reasons) : Exception(string.Join('\n', reasons));
