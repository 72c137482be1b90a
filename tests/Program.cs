using Xunit.Runner.InProc.SystemConsole;

// "play FILE" replays a recorded session in the game's window; anything else is for the test runner.
return args is ["play", ..] ? await Tests.Plays.PlayCommand.Run(args[1..]) : await ConsoleRunner.Run(args);
