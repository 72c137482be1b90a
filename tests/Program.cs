using Xunit.Runner.InProc.SystemConsole;

// "play FILE" replays a recorded session in the game's window; anything else is for the test runner.
return args is ["play", ..] ? Tests.Playing.PlayCommand.Run(args[1..]) : await ConsoleRunner.Run(args);
