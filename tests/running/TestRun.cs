using System.Collections.Concurrent;
using System.Diagnostics;
using System.Reflection;
using Tests.Playing;

namespace Tests.Running;

/// <summary>
/// The command <c>./test</c>: every test and every play, a process to each core. The stage and the game are static, so
/// tests that use them can only run side by side in processes of their own.
/// </summary>
internal static class TestRun
{
    /// <summary>How many test classes share a process: each process has to warm up first.</summary>
    private const int ClassesAtOnce = 16;

    /// <param name="args">Nothing for everything; "plays" and parts of names for plays alone; or what the test runner understands.</param>
    public static int Run(string[] args)
    {
        // Built once here, so that no job waits for another one's build.
        _ = BuiltGame.Content;
        Job[] jobs = args switch
        {
            [] => [.. Plays([]), .. Sessions(), .. Classes()],
            ["plays", .. var names] => [.. Plays(names)],
            _ => [new Job(string.Join(' ', args), ["-noColor", .. args])],
        };

        var outcomes = new ConcurrentBag<Outcome>();
        var oneByOne = Partitioner.Create(jobs.AsEnumerable(), EnumerablePartitionerOptions.NoBuffering);
        Parallel.ForEach(oneByOne, new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount }, job => outcomes.Add(RunAndTell(job)));

        var (passed, failed) = (outcomes.Sum(static outcome => outcome.Passed), outcomes.Sum(static outcome => outcome.Failed));
        Console.WriteLine($"{passed} passed, {failed} failed, {outcomes.Sum(static outcome => outcome.Skipped)} skipped");
        return failed == 0 && passed > 0 ? 0 : 1;
    }

    private static Outcome RunAndTell(Job job)
    {
        var watch = Stopwatch.StartNew();
        var outcome = job.Run();
        var headline = $"{(outcome.Failed > 0 ? "FAILED" : "ok"),-6} {watch.Elapsed.TotalSeconds,4:f0} s  {job.Name}";
        Console.WriteLine(outcome.Failed > 0 ? $"{headline}\n{outcome.Text}" : headline);
        return outcome;
    }

    /// <summary>Not those in "pictures": the restless player has written them, to repeat his moves by hand.</summary>
    private static IEnumerable<Job> Plays(string[] names) =>
        from file in Directory.GetFiles(Path.Combine(BuiltGame.Root, "tests", "plays"), "*.play").Order()
        let name = Path.GetFileName(file)
        where names.Length == 0 || names.Any(name.Contains)
        orderby IsLong(file) descending
        select new Job(name, ["play", file]);

    /// <summary>A player who decides for himself plays for minutes: he begins first, so that the run does not end waiting for him.</summary>
    private static bool IsLong(string play) => File.ReadLines(play).Any(static line => line.Split(' ')[0] is "restless" or "earn");

    /// <summary>Tests that play whole sessions take long: each runs by itself.</summary>
    private static IEnumerable<Job> Sessions() =>
        from type in TestClasses()
        where PlaysSessions(type)
        from test in TestsOf(type)
        select new Job($"{type.Name}.{test.Name}", ["-noColor", "-method", $"{type.FullName}.{test.Name}"]);

    private static IEnumerable<Job> Classes() =>
        from type in TestClasses()
        where !PlaysSessions(type)
        group type by type.Namespace into area
        from share in area.Chunk(ClassesAtOnce)
        select new Job($"{area.Key}: {share[0].Name} to {share[^1].Name}", ["-noColor", .. share.SelectMany(static type => new[] { "-class", type.FullName! })]);

    private static IEnumerable<Type> TestClasses() =>
        typeof(TestRun).Assembly.GetExportedTypes().Where(static type => (!type.IsAbstract || type.IsSealed) && TestsOf(type).Any()).OrderBy(static type => type.FullName);

    private static IEnumerable<MethodInfo> TestsOf(Type type) => type.GetMethods().Where(static method => method.IsDefined(typeof(FactAttribute)));

    private static bool PlaysSessions(Type type) => type.GetFields(BindingFlags.Instance | BindingFlags.NonPublic).Any(static field => field.FieldType == typeof(Sessions));
}
