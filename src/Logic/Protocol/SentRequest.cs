namespace Ostrel.Logic.Protocol;

/// <summary>How a request ended.</summary>
public enum RequestEnd
{
    /// <summary>The server did what was asked.</summary>
    Answered,

    /// <summary>The server would not do it.</summary>
    Refused,

    /// <summary>No answer will come, or none that can be read.</summary>
    Failed,
}

/// <summary>
/// One request on its way. It ends exactly once, whatever happens on the line: what a screen locked or covered while
/// waiting is released in <see cref="Finally(Action{RequestEnd})"/>, not in the response callback.
/// </summary>
public sealed class SentRequest
{
    private Action<RequestEnd>? whenEnded;

    /// <summary>Null while the request is on its way.</summary>
    public RequestEnd? End { get; private set; }

    /// <summary>Runs after the response callback; at once when the request has already ended.</summary>
    public SentRequest Finally(Action<RequestEnd> action)
    {
        if (End is { } end) action(end);
        else whenEnded += action;
        return this;
    }

    public SentRequest Finally(Action action) => Finally(_ => action());

    /// <summary>Called by whoever carries the request; only the first end counts.</summary>
    public void Complete(RequestEnd end)
    {
        if (End is not null) return;
        End = end;
        whenEnded.Raise(end);
        whenEnded = null;
    }
}
