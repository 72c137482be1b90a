namespace Tests.Running;

/// <summary>How the tests of a job have ended, and everything that it has written.</summary>
internal sealed record Outcome(int Passed, int Failed, int Skipped, string Text);
