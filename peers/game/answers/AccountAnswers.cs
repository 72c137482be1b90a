using System.Globalization;
using BrixGame;
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>What the publisher tells of accounts, their bindings and purchases; and the way back to a farm whose account is lost.</summary>
public sealed class AccountAnswers
{
    public const string ChargeRoute = "charge";

    private const int FarmIsBack = 10413, FarmIsClaimed = 10415;

    private readonly GameServer server;

    public AccountAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        requests.On<CSHumanFindKey>(Recover);
    }

    /// <summary>What the key to an account's farm is made from. Without it no farm can be found again.</summary>
    public Func<string, string>? RecoverySecretOf { get; set; }

    /// <summary>Where the publisher brings its receipts.</summary>
    public string ChargeUrl => server.WebAddress + ChargeRoute;

    /// <summary>Notes who a player is on the platform. May be called from any thread.</summary>
    public void Bind(string account, string person, string name) => server.Post(() => server.Attend(account, "A binding", farm =>
    {
        if (farm.Player.PlatformId != person)
            farm.ChangePlayer(player => (player.PlatformId, player.PlatformName) = (person, name));
    }));

    /// <summary>Gives a player what was paid for, unless that order has come before. May be called from any thread.</summary>
    /// <param name="saved">Called when no crash can take the goods away any more.</param>
    public void Deliver(string account, string order, ConfPayCharge product, Action saved) => server.Post(() =>
    {
        if (!server.Attend(account, "A purchase", farm => Deliver(farm, order, product)))
            return;

        server.Store.Commit();
        saved();
    });

    private void Deliver(Farm farm, string order, ConfPayCharge product)
    {
        if (farm.Player.PaidOrders.Contains(order))
            return;

        farm.ChangePlayer(player => player.PaidOrders.Add(order));
        farm.Give(product.buytype == (int)PAY_CHARGE_PANEL_TYPE.Gold ? Money.Coins : Money.Diamonds, product.gold);
        server.VisitorOf(farm.Id)?.Tell(new SCChargeSuccess { PaymentSn = product.sn });
    }

    /// <summary>The two accounts exchange their farms, so that none is lost; the key is void from then on.</summary>
    private void Recover(Visitor visitor, Farm farm, CSHumanFindKey request)
    {
        if (!visitor.MaySpeak() || FarmBehind(request.FindKey.Trim().ToUpperInvariant()) is not { } lost || lost == farm)
        {
            visitor.Granted(Refusal.UnknownKey);
            return;
        }

        if (server.VisitorOf(lost.Id) is { } other)
            server.SendAway(other, FarmIsClaimed);
        ExchangeBelongings(farm, lost);
        server.Store.ExchangeAccounts(farm.Id, lost.Id);
        server.SendAway(visitor, FarmIsBack);
    }

    /// <summary>The binding and the orders that were delivered are kept with the farm, but go with the account.</summary>
    private static void ExchangeBelongings(Farm one, Farm other)
    {
        (string, string, HashSet<string>) first = Of(one.Player), second = Of(other.Player);
        one.ChangePlayer(player => (player.PlatformId, player.PlatformName, player.PaidOrders) = second);
        other.ChangePlayer(player => (player.PlatformId, player.PlatformName, player.PaidOrders) = first);

        static (string, string, HashSet<string>) Of(Player player) => (player.PlatformId, player.PlatformName, player.PaidOrders);
    }

    private Farm? FarmBehind(string key) =>
        key.Split('-') is [var number, _]
        && long.TryParse(number, CultureInfo.InvariantCulture, out long player)
        && server.Store.AccountOf(player) is { } account
        && RecoverySecretOf is { } secretOf
        && LoginTokens.AreSame(RecoveryKeys.Of(number, secretOf(account)), key)
            ? server.FarmOf(player)
            : null;
}
