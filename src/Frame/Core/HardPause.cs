namespace Ostrel.Frame.Core;

/// <summary>Asks an owner to stop everything, and to go on; the owner takes the request once a frame.</summary>
public sealed class HardPause
{
    private bool? request;

    /// <summary>What the owner has taken last.</summary>
    public bool IsPaused { get; private set; }

    public void SetHardPause() => request = true;

    /// <summary>A pause that was not taken yet never happens.</summary>
    public void SetHardResume() => request = request == true ? null : false;

    public bool Consume()
    {
        IsPaused = request ?? IsPaused;
        request = null;
        return IsPaused;
    }
}
