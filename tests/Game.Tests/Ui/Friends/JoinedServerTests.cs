using System.Net;
using System.Net.Sockets;
using Ostrel.Frame.Net;
using Ostrel.Game.Ui.Friends;

namespace Ostrel.Game.Tests.Ui.Friends;

/// <summary>On which server the game begins.</summary>
public sealed class JoinedServerTests : IDisposable
{
    private readonly TestFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public async Task Whoever_has_joined_a_server_stays_there_until_he_goes_home()
    {
        // Nobody listens at this port.
        var server = new ServerAddress(new Uri("http://127.0.0.1:1/"), "key");
        JoinedServer.Remember(folder, server);
        Assert.Equal(server, JoinedServer.Find(folder));
        Assert.Equal((null, server), await JoinedServer.Choose(folder, null));

        JoinedServer.Forget(folder);
        Assert.Equal((null, null), await JoinedServer.Choose(folder, null));
    }

    [Fact]
    public async Task A_link_that_leads_to_no_game_server_leaves_a_newcomer_at_home()
    {
        var address = $"http://127.0.0.1:{FindPort()}/";
        using var stranger = new HttpListener { Prefixes = { address } };
        stranger.Start();
        var answering = stranger.GetContextAsync().ContinueWith(static call => call.Result.Response.Close("{}"u8.ToArray(), willBlock: false), TaskScheduler.Default);

        Assert.Equal((null, null), await JoinedServer.Choose(folder, $"{address}come/K7QMW2PXYZ"));
        await answering;
        Assert.Null(JoinedServer.Find(folder));
    }

    private static int FindPort()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }
}
