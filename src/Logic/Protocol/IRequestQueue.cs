namespace Ostrel.Logic.Protocol;

/// <summary>Carries requests to whoever answers them: the server, or a test.</summary>
public interface IRequestQueue
{
    /// <summary>Takes a request on its way; one that waits goes along with the next that does not.</summary>
    SentRequest AcceptRequest<T>(ActionRequest<T> request, Action<T>? callback, bool wait = false) where T : ActionResponse;

    /// <summary>Sends the waiting requests.</summary>
    void FlushRequests();
}
