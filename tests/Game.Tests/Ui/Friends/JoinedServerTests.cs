/*
 * Checks which server JoinedServer.Choose settles on, from what a folder remembers or what a link
 * says. The answer is a pair: the server to play on, or null for home, and the address that was
 * tried in vain, or null. Each test remembers in a folder of its own and tries a closed port, a
 * real game server or a plain listener that answers one request.
 */
using System.Net;
using System.Net.Sockets;
using Ostrel.Frame.Net;
using Ostrel.Game.Tests.Net;
using Ostrel.Game.Ui.Friends;
using Ostrel.Server;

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
        // Nothing answers, so the game plays at home but still learns which address failed. After
        // Forget there is no address left to report.
        Assert.Equal((null, server.Address), await JoinedServer.Choose(folder, null, TestClient.Patience));

        JoinedServer.Forget(folder);
        Assert.Equal((null, null), await JoinedServer.Choose(folder, null, TestClient.Patience));
    }

    [Fact]
    public async Task Nobody_is_locked_out_of_his_own_game_by_what_has_become_of_a_server()
    {
        await using var server = await GameServer.StartAsync(new ServerOptions { DataFolder = Path.Combine(folder, "server") });
        var address = new ServerAddress(server.Address, server.Key);
        JoinedServer.Remember(folder, address);
        Assert.Equal((address, null), await JoinedServer.Choose(folder, null, TestClient.Patience));

        // It was set up anew, with another key.
        JoinedServer.Remember(folder, address with { SigningKey = "old" });
        Assert.Null((await JoinedServer.Choose(folder, null, TestClient.Patience)).Server);

        // Somebody else has the address now, and is friendly to everybody.
        var elsewhere = $"http://127.0.0.1:{FindPort()}/";
        using var stranger = new HttpListener { Prefixes = { elsewhere } };
        stranger.Start();
        // Has to wait for the request before Choose sends it, since Choose needs the reply while
        // it is itself awaited. The reply is not even JSON.
        var answering = stranger.GetContextAsync().ContinueWith(static call => call.Result.Response.Close("Welcome!"u8.ToArray(), willBlock: false), TaskScheduler.Default);
        JoinedServer.Remember(folder, address with { Address = new Uri(elsewhere) });
        Assert.Null((await JoinedServer.Choose(folder, null, TestClient.Patience)).Server);
        // Brings up any error of the answering task, and keeps the listener open until it has
        // finished.
        await answering;
    }

    [Fact]
    public async Task A_link_that_leads_to_no_game_server_leaves_a_newcomer_at_home()
    {
        var address = $"http://127.0.0.1:{FindPort()}/";
        using var stranger = new HttpListener { Prefixes = { address } };
        stranger.Start();
        // Valid JSON this time, but without a key, which a game server would name.
        var answering = stranger.GetContextAsync().ContinueWith(static call => call.Result.Response.Close("{}"u8.ToArray(), willBlock: false), TaskScheduler.Default);

        // The address reported is the root of the link, without "come" and the code.
        Assert.Equal((null, new Uri(address)), await JoinedServer.Choose(folder, $"{address}come/K7QMW2PXYZ", TestClient.Patience));
        await answering;
        Assert.Null(JoinedServer.Find(folder));
    }

    [Fact]
    public async Task An_invitation_is_followed_also_where_it_cannot_be_remembered()
    {
        var address = $"http://127.0.0.1:{FindPort()}/";
        using var friend = new HttpListener { Prefixes = { address } };
        friend.Start();
        var answering = friend.GetContextAsync().ContinueWith(static call => call.Result.Response.Close("""{ "key": "word" }"""u8.ToArray(), willBlock: false), TaskScheduler.Default);

        // This folder is not created, so the server cannot be remembered there. The key from the
        // reply, "word", must still reach the result.
        var nowhere = Path.Combine(folder, "missing");
        Assert.Equal((new ServerAddress(new Uri(address), "word"), null), await JoinedServer.Choose(nowhere, $"{address}come/K7QMW2PXYZ", TestClient.Patience));
        await answering;
    }

    /// <summary>
    /// Port 0 lets the system pick a free port. The listener is closed on return, so that an
    /// HttpListener, whose prefix needs a definite port, can take it.
    /// </summary>
    private static int FindPort()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }
}
