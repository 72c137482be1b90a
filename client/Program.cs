/*
 * Opens the window, then the audio, and runs the game loop until it ends; a window that is not
 * supported gives exit code 1.
 */
using BrixGame;
using Stage;

SdlWindow window;
try
{
    window = new SdlWindow(GameConfig.Game_Name);
}
catch (NotSupportedException e)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}

using (window)
{
    Audio.Open();
    var loop = Launcher.Start(window, LaunchOptions.Parse(args));
    if (BuiltIn.Load<Texture>("tex/game-icon") is { } icon)
        window.SetIcon(icon);
    loop.Run();
    Audio.Close();
}

return 0;
