using BrixGame.Net;
using msg;
using Peers.Game.Rules;

namespace Peers.Game;

/// <summary>A client that is connected: its session, what it has sent and what it is to be told.</summary>
public sealed class Visitor(ArqSession session)
{
    // A finger that strokes over all plots sends some dozens of requests at once.
    private const double RequestsPerSecond = 60, RequestsAtOnce = 400;
    private const double TextsPerSecond = 0.5, TextsAtOnce = 5;
    private const double FaultsPerSecond = 0.1, FaultsAtOnce = 10;

    /// <summary>How many segments may wait for a client that does not take them.</summary>
    private const int MostWaiting = 4000;

    /// <summary>Answers travel together, in pieces that fit well into the window.</summary>
    private const int LargestPiece = 32 * 1024;

    private static readonly byte[] frame = new byte[Frame.MaxSize];
    private readonly Patience requests = new(RequestsPerSecond, RequestsAtOnce);
    private readonly Patience listeners = new(TextsPerSecond, TextsAtOnce);
    private readonly Patience faults = new(FaultsPerSecond, FaultsAtOnce);
    private readonly MemoryStream answers = new();

    public ArqSession Session { get; } = session;

    public FrameStream Received { get; } = new();

    /// <summary>The farm of the player who has logged in.</summary>
    public Farm? Farm { get; set; }

    /// <summary>Whose farm the player is visiting; none at home.</summary>
    public long? Host { get; set; }

    /// <summary>Whether the connection ends once the last answers have arrived.</summary>
    public bool IsLeaving { get; set; }

    /// <summary>The player as the client knows it.</summary>
    public DHumanInfo Told { get; set; } = new();

    /// <summary>Reads the next message of the session; answers false when it is larger than any request.</summary>
    public bool Receive()
    {
        int size = Session.Arq.PeekSize();
        if (size > Frame.MaxSize)
            return false;

        Session.Arq.Receive(Received.Reserve(size));
        Received.Commit(size);
        return true;
    }

    public bool MayAsk() => requests.Spend(1);

    /// <summary>Whether others may be told something again; nobody can shout all the others down.</summary>
    public bool MaySpeak() => listeners.Spend(1);

    public bool MayFail() => faults.Spend(1);

    /// <summary>Notes an answer. It leaves once everything that it tells of is saved.</summary>
    public void Tell(IMessageBase message)
    {
        if (!Session.IsClosed)
            answers.Write(frame, 0, Frame.Write(frame, message));
    }

    /// <summary>Whether a wish was granted. If not, the player reads why.</summary>
    public bool Granted(Refusal refusal)
    {
        if (refusal > Refusal.None)
            Hint((int)refusal);
        return refusal == Refusal.None;
    }

    /// <summary>Shows the player the text of that number.</summary>
    public void Hint(int text)
    {
        if (!Session.IsClosed)
            Session.Rcp.Send(frame, 0, Frame.Write(frame, new SCHintCustom { StrId = text }));
    }

    public void SendAnswers()
    {
        if (answers.Length == 0 || Session.IsClosed)
            return;

        byte[] bytes = answers.GetBuffer();
        for (int sent = 0; sent < answers.Length; sent += LargestPiece)
            Session.Arq.Send(bytes, sent, Math.Min(LargestPiece, (int)answers.Length - sent));
        answers.SetLength(0);

        if (Session.Arq.WaitingSegments > MostWaiting)
            Session.Close();
        else if (IsLeaving)
            Session.DestroyWhenFinish();
    }
}
