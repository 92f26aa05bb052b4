/*
 * Steps through the servers of the setup in a ring and shows the name of the one reached. The
 * choice lives only in this component until the change button writes it into the setup and
 * restarts.
 */
using Ostrel.Frame.Net;

namespace Ostrel.Game.Ui.Home.Settings;

/// <summary>Leads developers from their own game to the server that they have joined, and back, until the program ends.</summary>
public sealed class ServerChooser : UiComponent
{
    private ServerController currentServer = Root.Setup.Server;

    public CButton BtnPrevServer = null!;
    public CButton BtnNextServer = null!;
    public Label ServerName = null!;
    public CButton BtnChangeServer = null!;

    protected override void OnCreated()
    {
        BtnPrevServer.Clicked += () => Choose(-1);
        BtnNextServer.Clicked += () => Choose(1);
        BtnChangeServer.Clicked += () =>
        {
            Root.Setup = Root.Setup.On(currentServer);
            Root.Instance.Restart();
        };
        Choose(0);
    }

    private void Choose(int by)
    {
        var servers = Root.Setup.Servers;
        // Adding the count keeps the index from falling below zero: with three servers, a step
        // back from index 0 gives (0 - 1 + 3) % 3 = 2. An empty list leaves the server as it is.
        if (servers.Count > 0) currentServer = servers[(servers.ToList().IndexOf(currentServer) + by + servers.Count) % servers.Count];
        ServerName.Text = currentServer.Name;
        BtnChangeServer.Object.ActiveSelf = currentServer != Root.Setup.Server;
    }
}
