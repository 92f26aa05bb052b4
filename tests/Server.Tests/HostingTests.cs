/*
 * Starts the real game server on a data folder and checks what surrounds the game: its address and
 * file rights, encryption, forwarded headers, shutdown, and a store it can't use. Most tests go
 * through Start, which leaves all options but the folder at their defaults; the encrypted one adds
 * settings from Certify. AskForBattle sends a signed batch and returns the battle address, from
 * which two tests read whether live battles are encrypted.
 */
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.HttpOverrides;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Configuration;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;
using Ostrel.Frame.Net.RealTime;
using Ostrel.Logic.Core;
using Ostrel.Logic.Protocol;
using Ostrel.Server.Protocol;

namespace Ostrel.Server.Tests;

/// <summary>
/// xUnit makes a new instance for each test, so each one has a folder of its own and Dispose runs
/// after it.
/// </summary>
public sealed class HostingTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("ostrel-server-").FullName;

    /// <summary>
    /// The servers are disposed within the test methods, so their files are closed by the time the
    /// folder goes.
    /// </summary>
    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task Starts_on_a_free_loopback_port_alone_in_its_folder_and_keeps_that_to_its_user()
    {
        var own = Path.Combine(folder, "server");
        string key;
        // The block ends the first server before the next one starts; while it runs, a second
        // start on the same folder must fail.
        await using (var first = await Start(own))
        {
            Assert.True(first.Address.IsLoopback);
            key = first.Key;
            await Assert.ThrowsAsync<IOException>(() => Start(own));
            // Unix file modes can't be read on Windows, where the call throws.
            if (!OperatingSystem.IsWindows())
            {
                const UnixFileMode users = UnixFileMode.UserRead | UnixFileMode.UserWrite;
                // The folder needs the execute bit as well, since without it its user couldn't
                // reach the files inside: 700 for the folder, 600 for the files.
                Assert.Equal(users | UnixFileMode.UserExecute, File.GetUnixFileMode(own));
                // Checked while the server runs, because SQLite normally removes the -wal file
                // when the last connection closes.
                foreach (var file in (string[])["signing.key", "game.db", "game.db-wal"])
                    Assert.Equal(users, File.GetUnixFileMode(Path.Combine(own, file)));
            }
        }

        await using var again = await Start(own);
        // The key outlives a restart, so what was signed with it before still fits.
        Assert.Equal(key, again.Key);
    }

    [Fact]
    public async Task An_encrypted_line_is_checked_and_carries_everything()
    {
        var settings = Certify();
        // Port 0 lets the system pick a free one; server.Address then holds the real port.
        await using var server = await GameServer.StartAsync(new ServerOptions { Url = "https://127.0.0.1:0", DataFolder = folder, Settings = settings });
        Assert.Equal("https", server.Address.Scheme);

        // Nobody has vouched for this certificate, so no game talks to that server.
        using var client = new HttpClient();
        await Assert.ThrowsAsync<HttpRequestException>(() => client.GetAsync(server.Address, TestContext.Current.CancellationToken));

        using var trusting = new HttpClient(new HttpClientHandler { ServerCertificateCustomValidationCallback = (_, certificate, _, _) => certificate!.Subject == "CN=localhost" });
        Assert.StartsWith("wss://127.0.0.1", $"{PvpServerConnection.AddressOf(await AskForBattle(trusting, server))}");
    }

    [Fact]
    public async Task Behind_a_proxy_that_encrypts_live_battles_are_encrypted_too()
    {
        await using var server = await Start(folder);
        // The server itself speaks plain HTTP here. The headers say what a proxy in front would
        // say, and they are heeded from loopback though no proxy is named.
        using var proxy = new HttpClient { DefaultRequestHeaders = { { "X-Forwarded-Proto", "https" }, { "X-Forwarded-For", "203.0.113.7" } } };
        Assert.StartsWith("wss://", $"{PvpServerConnection.AddressOf(await AskForBattle(proxy, server))}");
    }

    [Theory]
    [InlineData("127.0.0.1", "203.0.113.7")]
    [InlineData("::ffff:10.0.0.2", "203.0.113.7")]
    [InlineData("10.0.1.9", "203.0.113.7")]
    [InlineData("10.0.0.3", "10.0.0.3")]
    public async Task Only_named_proxies_are_believed_for_whom_they_ask(string caller, string asker)
    {
        var context = new DefaultHttpContext { Connection = { RemoteIpAddress = IPAddress.Parse(caller) } };
        // A proxy appends the address it saw, so the last entry is taken. The one before it is
        // whatever the caller sent along.
        context.Request.Headers["X-Forwarded-For"] = "198.51.100.1, 203.0.113.7";
        // The middleware runs alone, without a server; it rewrites the context that Call then
        // reads the asker from.
        await new ForwardedHeadersMiddleware(static _ => Task.CompletedTask, NullLoggerFactory.Instance, Options.Create(Proxies.Trust(["10.0.0.2", "10.0.1.0/24"]))).Invoke(context);
        Assert.Equal(asker, new Call(context, "").Asker);
        // An entry that is neither an address nor a network stops the start instead of being
        // passed over.
        await Assert.ThrowsAsync<FormatException>(() => GameServer.StartAsync(new ServerOptions { DataFolder = folder, Proxies = ["the proxy"] }));
    }

    [Fact]
    public async Task Half_a_question_keeps_no_server_from_ending()
    {
        using var line = new TcpClient();
        var server = await Start(folder);
        await line.ConnectAsync(server.Address.Host, server.Address.Port, TestContext.Current.CancellationToken);
        // The request line breaks off, so the server is left waiting for the rest. The client
        // stays open until the test ends and doesn't release it.
        await line.GetStream().WriteAsync("POST /api"u8.ToArray(), TestContext.Current.CancellationToken);
        // Gives the server time to accept the connection and read these bytes before it is told to
        // stop.
        await Task.Delay(100, TestContext.Current.CancellationToken);
        // WaitAsync throws if the shutdown takes longer than fifteen seconds.
        await server.DisposeAsync().AsTask().WaitAsync(TimeSpan.FromSeconds(15), TestContext.Current.CancellationToken);
    }

    [Fact]
    public async Task A_damaged_store_is_set_aside_whole()
    {
        // These bytes lack the header of an SQLite file, so they can't be opened as a database.
        var damaged = "this was a database once"u8.ToArray();
        File.WriteAllBytes(Path.Combine(folder, "game.db"), damaged);

        await using var server = await Start(folder);

        var aside = Assert.Single(Directory.GetFiles(folder, "game.db.damaged-*"));
        // The old file is kept byte for byte under its new name, and the server still starts.
        Assert.Equal(damaged, File.ReadAllBytes(aside));
        Assert.Equal((aside, 0), server.Damage);
    }

    [Fact]
    public async Task A_store_of_a_newer_version_is_refused_and_left_alone()
    {
        // Without pooling the file is really closed at the end of the block, so no handle is left
        // when the server opens it.
        using (var newer = new SqliteConnection($"Data Source={Path.Combine(folder, "game.db")};Pooling=False"))
        {
            newer.Open();
            var command = newer.CreateCommand();
            command.CommandText = "CREATE TABLE future (x); PRAGMA user_version = 1000000";
            command.ExecuteNonQuery();
        }

        await Assert.ThrowsAsync<InvalidOperationException>(() => Start(folder));
        // A newer store is not treated as damaged: the start fails and nothing is renamed.
        Assert.Empty(Directory.GetFiles(folder, "*.damaged-*"));
    }

    private static Task<GameServer> Start(string folder) => GameServer.StartAsync(new ServerOptions { DataFolder = folder });

    /// <summary>Where the player would fight.</summary>
    private static async Task<string> AskForBattle(HttpClient http, GameServer server)
    {
        var ask = new StartSyncPvpMissionRequest("arena", false) { Id = 2 };
        // The batch comes from a new user, so the user info goes first and the battle second. The
        // answer is therefore read from Reactions[1].
        var data = new RequestBatch(RequestBatch.NewUserKey, "", 0, null, [new UserInfoRequest("", "", "", "", false) { Id = 1 }, ask]).ToJson();
        // The signature covers this exact string. Serializing the batch again or altering it
        // afterwards would make the two disagree.
        using var form = new FormUrlEncodedContent([new("data", data), new("sig", HmacSHA1.CreateToken(data, server.Key))]);
        var answer = await http.PostAsync(new Uri(server.Address, "/api"), form);
        var reply = RequestBatchResponse.FromJson(await answer.EnsureSuccessStatusCode().Content.ReadAsStringAsync());
        return ((StartSyncPvpMissionResponse)ask.ParseResponse(reply.Reactions[1].Detail)).BattleUrl!;
    }

    /// <summary>A certificate that the server signs for itself, in the platform's own settings.</summary>
    private IConfiguration Certify()
    {
        using var key = RSA.Create(2048);
        // Valid from a day ago until tomorrow, so a small difference between clocks doesn't
        // matter.
        using var certificate = new CertificateRequest("CN=localhost", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1).CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));
        var (path, keyPath) = (Path.Combine(folder, "server.pem"), Path.Combine(folder, "server.key"));
        File.WriteAllText(path, certificate.ExportCertificatePem());
        File.WriteAllText(keyPath, key.ExportPkcs8PrivateKeyPem());
        // Kestrel takes its default certificate from these two settings; the key lies in a file of
        // its own, so both paths are needed.
        return new ConfigurationBuilder().AddInMemoryCollection(new Dictionary<string, string?>
        {
            ["Kestrel:Certificates:Default:Path"] = path,
            ["Kestrel:Certificates:Default:KeyPath"] = keyPath,
        }).Build();
    }
}
