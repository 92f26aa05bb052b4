namespace Ostrel.Game.Tests.Ui;

/// <summary>Keeps what is sent until the test answers it or loses it.</summary>
internal sealed class SilentLine : IRequestQueue
{
    private readonly List<(object Request, SentRequest Sent, Action<ActionResponse> Answer)> waiting = [];

    public bool IsEmpty => waiting.Count == 0;

    public SentRequest AcceptRequest<T>(ActionRequest<T> request, Action<T>? callback, bool wait) where T : ActionResponse
    {
        waiting.Add((request, new SentRequest(), reply => callback?.Invoke((T)reply)));
        return waiting[^1].Sent;
    }

    public void FlushRequests()
    {
    }

    /// <summary>The only request on its way, which ends so.</summary>
    public object Take(RequestEnd end = RequestEnd.Failed)
    {
        var (request, sent, _) = Assert.Single(waiting);
        waiting.Clear();
        sent.Complete(end);
        return request;
    }

    /// <summary>The only request of that kind ends so, whatever else is on its way.</summary>
    public TRequest Take<TRequest>(RequestEnd end = RequestEnd.Failed)
    {
        var (request, sent, _) = Remove<TRequest>();
        sent.Complete(end);
        return (TRequest)request;
    }

    /// <summary>The server answers the only request on its way.</summary>
    public object Answer(ActionResponse reply)
    {
        Assert.Single(waiting).Answer(reply);
        return Take(RequestEnd.Answered);
    }

    /// <summary>The server answers the only request of that kind, whatever else is on its way.</summary>
    public TRequest Answer<TRequest>(ActionResponse reply)
    {
        var (request, sent, answer) = Remove<TRequest>();
        answer(reply);
        sent.Complete(RequestEnd.Answered);
        return (TRequest)request;
    }

    private (object Request, SentRequest Sent, Action<ActionResponse> Answer) Remove<TRequest>()
    {
        var found = Assert.Single(waiting, static entry => entry.Request is TRequest);
        waiting.RemoveAll(entry => entry.Request == found.Request);
        return found;
    }
}
