namespace Ostrel.Frame.Net.RealTime;

/// <summary>Lets the line of real-time battles speak once a frame, and ends it with the game.</summary>
public sealed class PvpServerConnectionQueue(PvpServerConnection connection) : Component
{
    protected override void OnUpdate() => connection.Update();

    protected override void OnDestroyed() => connection.Disconnect();
}
