/*
 * Turns the launch options into static state (folders, server addresses, platform host), then
 * makes the loop and creates the first scene. No frame runs until the caller runs the returned
 * loop.
 */
using BrixGame.ScriptHost;
using Stage;

namespace BrixGame;

/// <summary>Opens the first scene: from there on the game runs itself.</summary>
public static class Launcher
{
    private const string FirstScene = "first";

    /// <summary>Prepares the game in a window; the caller runs its frames.</summary>
    public static GameLoop Start(IWindow window, LaunchOptions options)
    {
        Rehearsal.Start();
        // Creates a missing folder and makes a relative path absolute, so a later change of
        // working directory cannot move the data.
        Folders.Data = Directory.CreateDirectory(options.Data).FullName;
        Folders.Packaged = options.Packaged;
        SDKConfig.Read();
        // Keep the closing slash: RemoteConfig appends the version folder directly to this text.
        GameConfig.SERVER_LIST_HOST = new Uri(options.Servers, "config/").ToString();
        GameConfig.GameResURL = new Uri(options.Servers, "content/").ToString();
        // The query is joined as plain text, so URI escaping cannot touch its braces.
        GameConfig.GAME_NOTICE_URL = new Uri(options.Servers, "notice") + "?platform={0}&service={1}&uuid={2}";
        LaunchOptions.Current = options;
        HostActivity.Current = new LocalHost(options.Servers);
        ComponentTypes.Register(typeof(Launcher).Assembly);

        var loop = new GameLoop(window);
        if (BuiltIn.Load<Font>("game") is { } font)
            Font.Default = font;
        Main.QuitHandler = loop.Quit;
        // A packaged folder without the first scene stops the start here.
        if (BuiltIn.Load<Template>(FirstScene) is not { } scene)
            throw new FileNotFoundException($"{options.Packaged} does not hold the game");
        scene.Create();
        if (options.Picture.Length > 0)
            new SceneObject(nameof(WindowPicture)).Add<WindowPicture>().File = options.Picture;
        return loop;
    }
}
