/*
 * Ends each request on the spot as Failed, without calling the callback, so nothing is ever queued
 * and flushing has nothing to do.
 */
namespace Ostrel.Game.Battle;

/// <summary>For a player without a server.</summary>
public sealed class NobodyAnswers : IRequestQueue
{
    public SentRequest AcceptRequest<T>(ActionRequest<T> request, Action<T>? callback, bool wait) where T : ActionResponse
    {
        var sent = new SentRequest();
        sent.Complete(RequestEnd.Failed);
        return sent;
    }

    public void FlushRequests()
    {
    }
}
