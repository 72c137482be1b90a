using BrixGame;
using Stage;

using var window = new SdlWindow(GameConfig.Game_Name);
Audio.Open();
Launcher.Start(window, LaunchOptions.Parse(args)).Run();
Audio.Close();
return 0;
