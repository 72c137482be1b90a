using msg;
using Peers.Game.Rules;

namespace Peers.Game;

/// <summary>Which requests the server understands, and who answers them.</summary>
public sealed class Requests
{
    private readonly Dictionary<uint, Action<Visitor, IMessageBase>> answers = [];

    /// <summary>Registers the answer to a request that needs no login.</summary>
    public void OnAny<T>(Action<Visitor, T> answer) where T : IMessageBase, new() =>
        answers.Add(new T().MessageID, (visitor, request) => answer(visitor, (T)request));

    /// <summary>Registers the answer to what a player asks about the own farm. From others it is not heard.</summary>
    public void On<T>(Action<Visitor, Farm, T> answer) where T : IMessageBase, new() => OnAny<T>((visitor, request) =>
    {
        if (visitor.Farm is { } farm)
            answer(visitor, farm, request);
    });

    /// <summary>Answers a request, or says false when nobody knows its kind.</summary>
    public bool Answer(Visitor visitor, IMessageBase request)
    {
        if (!answers.TryGetValue(request.MessageID, out Action<Visitor, IMessageBase>? answer))
            return false;

        answer(visitor, request);
        return true;
    }
}
