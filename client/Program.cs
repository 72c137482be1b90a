using BrixGame;
using Stage;

using var window = new SdlWindow(GameConfig.Game_Name);
Launcher.Start(window, LaunchOptions.Parse(args)).Run();
return 0;
