using BrixGame;
using msg;
using Stage;
using Tests.Account;
using Events = BrixGame.Events;

namespace Tests.Pages;

/// <summary>A player who is logged in, with a data folder of his own. What he sends and is told in passing is noted.</summary>
public abstract class PagesFixture : HostFixture
{
    protected const long Me = 33;

    private readonly string dataBefore = Folders.Data;

    private protected PagesFixture()
    {
        Folders.Data = Directory.CreateTempSubdirectory("farm-pages-").FullName;
        Resources.Source = static name => name.EndsWith(".png", StringComparison.Ordinal) ? new Sprite(Texture.White, name) : null;
        BrixGame.Functions.Net.Send += Sent.Add;
        Events.UITips.ShowTextTipsinCenter += Tips.Add;
        Player.HumanId = Me;
        Player.SetPlayerinfo(new DHumanInfo { Id = Me, Name = "Marigold", Level = 4, HeadSn = 2, Nation = 2 });
    }

    protected static PlayerInfo Player => PlayerInfo.Instance;

    protected List<IMessageBase> Sent { get; } = [];

    protected List<string> Tips { get; } = [];

    public override void Dispose()
    {
        base.Dispose();
        BrixGame.Functions.Net.Send -= Sent.Add;
        Events.UITips.ShowTextTipsinCenter -= Tips.Add;
        Player.ClearGameData();
        (Player.HumanId, Player.NeighborId) = (-1, -1);
        // Else they would be written later, when the folder is gone.
        Preferences.Save();
        Directory.Delete(Folders.Data, recursive: true);
        Folders.Data = dataBefore;
        GC.SuppressFinalize(this);
    }

    /// <summary>Opens one of the game's screens, and answers its root.</summary>
    protected SceneObject Open(string file, object? param = null)
    {
        var name = Path.GetFileName(file);
        if (Screens.GetFrame(name) is null)
            AddContent($"ui-pages/{file}.template");
        Screens.ShowFrame(name, param);
        Frames(12);
        return Screens.GetFrame(name)!.SceneObject!;
    }

    /// <summary>Runs frames until something that happens beside the game is over.</summary>
    protected void Await(Func<bool> isOver) => Assert.True(SpinWait.SpinUntil(() =>
    {
        Frames();
        return isOver();
    }, TimeSpan.FromMinutes(2)));
}
