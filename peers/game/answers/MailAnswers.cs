/*
 * Answers requests to read a letter, take out what is in it, and remove letters. MailRules decides
 * and changes the mailbox of the farm.
 */
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>Letters, and short messages between two players.</summary>
public sealed class MailAnswers
{
    private readonly GameServer server;
    private readonly MailRules rules;

    public MailAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        rules = server.Rules.Mails;
        requests.On<CSMailRead>((visitor, farm, request) => visitor.Tell(new SCMailRead { Id = request.Id, Result = visitor.Granted(rules.Read(farm, request.Id)) }));
        requests.On<CSMailPickupItem>(Empty);
        // Without a list of ids nothing is asked to be removed. The reply carries the ids that
        // Remove gives back, not those requested.
        requests.On<CSMailRemove>((visitor, farm, request) => visitor.Tell(new SCMailRemove { MailIdsList = rules.Remove(farm, request.MailIdList ?? []) }));
    }

    private void Empty(Visitor visitor, Farm farm, CSMailPickupItem request)
    {
        var reply = new SCMailPickupItem { Result = visitor.Granted(rules.Empty(farm, request.Id)) };
        // The letter is looked up after emptying, so the reply shows it as it is now. If there is
        // no such letter, Mail stays unset.
        if (farm.Mailbox.Letters.Find(letter => letter.Id == request.Id) is { } letter)
            reply.Mail = Records.Of(letter);
        visitor.Tell(reply);
    }
}
