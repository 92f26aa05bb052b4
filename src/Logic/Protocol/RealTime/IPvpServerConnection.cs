namespace Ostrel.Logic.Protocol.RealTime;

/// <summary>The line to the server of a real-time battle.</summary>
public interface IPvpServerConnection
{
    bool IsConnected { get; }

    void Disconnect();

    /// <summary>Adds a receiver for every later event of the type. Events come on the main thread, in the order of their arrival.</summary>
    void SetHandler(PvpServerEvent.EventType type, Action<PvpServerEvent> handler);

    void Perform(PvpServerAction action);
}
