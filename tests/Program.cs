using Xunit.Runner.InProc.SystemConsole;

// "play FILE" replays a recorded session, "all" deals the whole run out to processes; anything else is for the test runner.
return args switch
{
    ["play", .. var rest] => Tests.Playing.PlayCommand.Run(rest),
    ["all", .. var rest] => Tests.Running.TestRun.Run(rest),
    _ => await ConsoleRunner.Run(args),
};
