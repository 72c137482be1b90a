/*
 * Lets a player in and shows the farm, in two steps. Login checks the account and opens the farm
 * for the visitor; the client then asks with CSInitData, and ShowFarm sends the farm, depots,
 * letters, achievements, ship, friends and talk. ShowFarm brings levels, orders, letters and the
 * ship up to date before it sends each of them. Ping and Login are registered with OnAny and get
 * no farm, since they must work before one is open.
 */
using BrixGame;
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>Lets players in, and shows them their farm as it is.</summary>
public sealed class LoginAnswers
{
    // Numbers of the texts that tell why.
    private const int OnAnotherDevice = 6, FarmUnreadable = 8;

    private readonly GameServer server;

    public LoginAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        requests.OnAny<CSPing>(Ping);
        requests.OnAny<CSLogin>(Login);
        requests.On<CSLogout>((visitor, farm, request) => Logout(visitor));
        requests.On<CSChargeCallbackUrl>((visitor, farm, request) => visitor.Tell(new SCChargeCallbackUrl
        {
            ServerId = "1",
            ServerName = "Village",
            ChargeUrl = server.Accounts.ChargeUrl,
        }));
        requests.On<CSInitData>(ShowFarm);
    }

    private void Ping(Visitor visitor, CSPing request) => visitor.Tell(new SCPing { TimeStamp = server.Clock.Now });

    private void Login(Visitor visitor, CSLogin request)
    {
        // A visitor who is already in gets no second login and no reply.
        if (visitor.Farm is not null)
            return;

        // 0 means that the account may come in; any other number goes to the client as the reason.
        int refusal = server.Logins.RefusalOf(request.Account, request.Token);
        if (refusal != 0)
        {
            visitor.Tell(new SCLoginResult { ResultCode = refusal, IsNeedQuit = false });
            return;
        }

        // An earlier visitor playing the same farm is sent away before it is opened again, so that
        // two do not play it at once.
        if (server.Store.FindPlayer(request.Account) is { } player && server.VisitorOf(player) is { } other)
            server.SendAway(other, OnAnotherDevice);

        // Has to be asked before Open, because afterwards a new account has a player too and would
        // no longer look new.
        bool isNew = server.Store.FindPlayer(request.Account) is null;
        if (!server.Open(visitor, request.Account))
        {
            visitor.Tell(new SCLoginResult { ResultCode = FarmUnreadable, IsNeedQuit = true });
            return;
        }

        visitor.Tell(new SCHumanLoginFinished
        {
            Account = request.Account,
            ServiceId = request.Serviceid,
            HumanId = visitor.Farm!.Id,
            TimeStamp = server.Clock.Now,
            IsNewAccount = isNew,
        });
    }

    private void Logout(Visitor visitor)
    {
        // The farewell goes out before the visitor is forgotten.
        visitor.Tell(new SCLogout());
        server.Forget(visitor);
    }

    private void ShowFarm(Visitor visitor, Farm farm, CSInitData request)
    {
        // Levels and orders are settled first, so that the records made below already contain what
        // has changed.
        server.Rules.Levels.Rise(farm);
        server.Rules.Orders.Look(farm, server.Clock.Now);
        // Told remembers the player's record as the client is about to get it, and clearing Host
        // marks the visitor as being at home rather than on another farm.
        visitor.Told = Records.Of(farm);
        visitor.Host = null;
        visitor.Tell(new SCInitData
        {
            HumanInfo = Records.Of(farm),
            BuildingsList = [.. farm.Buildings.Select(building => server.Records.Of(farm, building))],
            RecyclesList = [.. farm.Stored],
            TreesList = [.. farm.Player.Cleared],
            UnlocksList = [.. farm.Player.Opened],
        });
        // Counts from 0, so everything opened up to the present level is sent, not just what the
        // last level brought.
        visitor.Tell(new SCFunctionOpenSn { SnListList = [.. GameTables.FunctionsBetween(0, farm.Player.Level)] });
        foreach (var depot in DepotRules.Kinds)
            visitor.Tell(server.Records.FillingOf(farm, depot));

        server.Rules.Mails.Tidy(farm, server.Clock.Now);
        visitor.Tell(new SCMailList { MailsList = [.. farm.Mailbox.Letters.Select(Records.Of)] });
        ShowAchievements(visitor, farm);
        TheftAnswers.TellOwner(server, farm);
        // Others on the farm see a ship that moves now; the visitor is left out and gets the
        // ship's place just once, from the next line.
        HarbourAnswers.Look(server, farm, newcomer: visitor);
        HarbourAnswers.TellOfShip(server, visitor, farm, sailsNow: false);
        FriendAnswers.ShowAll(server, visitor, farm);
        server.Talk.ShowAll(visitor, farm);
        // Lists who helped with trees whose care has been given; helpers whose farm is not found
        // are left out.
        visitor.Tell(new SCHelperInfo
        {
            HelperInfoList =
            [
                .. from building in farm.Buildings
                   where building.Tree is { Care: TreeCare.Given }
                   let helper = server.FarmOf(building.Tree!.Helper)
                   where helper is not null
                   select Records.OfHelper(helper, building.Id),
            ],
        });
    }

    private void ShowAchievements(Visitor visitor, Farm farm)
    {
        // Kept as a list because it is gone through for the records, the total and the number
        // finished.
        List<ConfAchievementTerms> book = [.. server.Rules.Achievements.Book(farm)];
        visitor.Tell(new SCAchievementList
        {
            AchievementList = [.. book.Select(terms => server.Records.Of(farm, terms))],
            Total = book.Count,
            Finish = book.Count(terms => server.Rules.Achievements.IsFinished(farm, (AchievementKind)terms.sn)),
            Point = server.Rules.Achievements.Points(farm),
            Type = AchievementAnswers.ButtonOf(farm),
            Time = farm.Deeds.SharedAt,
        });
    }
}
