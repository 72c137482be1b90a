using static BrixGame.HostAnswers;

namespace BrixGame;

/// <summary>The publisher's pages about the account: binding it, changing it, and help when a farm is lost.</summary>
/// <param name="logIn">Logs in anew; with true, as the next account of this device.</param>
internal sealed class AccountCentre(PublisherLine publisher, Action<bool> logIn)
{
    /// <summary>The game's screen that takes a recovery key.</summary>
    private const string Appeal = "UI-Appeal";

    public PublisherAccount Account { get; set; } = PublisherAccount.Unknown;

    /// <summary>The player's number in the game, as the game has told it.</summary>
    public string Role { get; set; } = "";

    public string RecoveryKey => RecoveryKeys.Of(Role, Account.RecoverySecret);

    public void Show() => HostSheet.Show(
        LocaleMod.GetString("HostAccount"),
        LocaleMod.GetString(Account.IsBound ? "HostAccountBound" : "HostAccountUnbound"),
        null,
        Account.IsBound ? ("HostLogInBound", () => logIn(false)) : ("FBAccountBinding", Bind),
        ("FBAccountSwitchBinding", () => logIn(true)),
        ("HostLogOut", static () => Answer("logout_result", Result(true))));

    public void ShowHelp() => HostSheet.Show(
        LocaleMod.GetString("HostHelp"),
        LocaleMod.GetString("HostHelpText", RecoveryKey),
        null,
        ("HostCopyKey", CopyKey),
        ("HostLostFarm", static () => Functions.UI.ShowUI(Appeal)));

    private void Bind() => publisher.Post("bind", Array.Empty<byte>(), answer =>
    {
        if (answer is null)
            Tip("HostAway");
        else
            logIn(false);
    });

    private void CopyKey()
    {
        Stage.Screen.Clipboard = RecoveryKey;
        Tip("HostKeyCopied");
    }
}
