/*
 * Boots a client on a device folder against a scripted server and checks which world ends up in
 * the session and in the cache file. The constructor has the server announce a version newer than
 * the built-in one and serve the built-in world with that version written in. The tests then
 * change what the server sends or what the cache holds, start the client over and boot again.
 */
using Ostrel.Frame.Net;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Game.Tests.Net;

public sealed class BootTests : IDisposable
{
    /// <summary>Newer than the world that came with the game.</summary>
    private const string Version = "newer";

    private static readonly string BuiltInWorld = WorldFolder.Join(WorldFolder.In(ContentFolder.OfProgram.Root));
    /// <summary>
    /// The old version is replaced wherever its text occurs, so the worlds differ in nothing else.
    /// BuiltInWorld must stay above this field, because static fields are set in the order of their
    /// lines.
    /// </summary>
    private static readonly string World = BuiltInWorld.Replace(JSONDataFactory.Load(BuiltInWorld).Version, Version);

    private readonly TestFolder device = new();
    private readonly ScriptedServer server = new() { WorldVersion = Version, World = World };
    private readonly TestClient client;

    public BootTests()
    {
        server.Answer = action => action is GetExperimentsRequest
            ? new GetExperimentsResponse { Experiments = new() { ["landing_screen"] = true } }
            : new EmptyResponse();
        client = new TestClient(new ServerController(new Uri("http://server"), "key"), device, road: server);
    }

    private string Cache => Path.Combine(device, "currentdb.json");

    public void Dispose()
    {
        client.Dispose();
        server.Dispose();
        device.Dispose();
    }

    [Theory]
    [InlineData("")]
    [InlineData("{")]
    [InlineData("another version")]
    public void A_world_that_is_of_no_use_is_reported_and_the_confirmation_tries_again(string world)
    {
        // In the last case the text is readable and says "newer", but the server announces
        // "tomorrow", so the two disagree.
        server.World = world == "another version" ? World : world;
        server.WorldVersion = world == "another version" ? "tomorrow" : Version;

        client.Session.BootSequence.Boot();
        client.RunUntil(() => client.Messages.Count > 0);
        Assert.False(File.Exists(Cache));

        (server.World, server.WorldVersion) = (World, Version);
        client.Messages.Dequeue().Confirm();
        client.RunUntil(() => client.BootFinished);
        Assert.Equal(Version, client.Session.Data!.Version);
        Assert.True(client.Experimentation.Passes("landing_screen"));
    }

    [Fact]
    public void A_known_world_is_not_downloaded_again_and_a_damaged_one_does_no_harm()
    {
        client.Boot();
        // An empty world fails a boot, as the theory above shows, so the next boot passes only if
        // it does without the download.
        server.World = "";
        client.Kill();
        client.Boot();

        server.World = World;
        File.WriteAllText(Cache, "{");
        client.Kill();
        client.Boot();
        Assert.Equal(Version, client.Session.Data!.Version);

        (server.World, server.WorldVersion) = ("", JSONDataFactory.Load(BuiltInWorld).Version);
        // Without a cache and with an empty download, the announced version can come only from the
        // built-in world, which is not copied to the cache.
        File.Delete(Cache);
        client.Kill();
        client.Boot();
        Assert.False(File.Exists(Cache));
    }

    [Fact]
    public void A_boot_that_the_line_interrupts_goes_on()
    {
        server.NextFault = () => Fault.LostOnTheWay;
        client.Session.BootSequence.Boot();
        client.RunUntil(() => client.Messages.Count > 0);
        var (message, confirm) = client.Messages.Dequeue();
        Assert.Equal("STR_NO_CONNECTION", message);

        // No batch is counted yet when the first one arrives, so its reply is lost after the
        // server has acted on it. The repeat finds a count of 1 and gets through.
        server.NextFault = () => server.Batches.Count == 0 ? Fault.LostReply : Fault.None;
        confirm();
        client.RunUntil(() => client.Errors.Count > 0);
        client.Errors.Dequeue().Resume();
        client.RunUntil(() => client.BootFinished);
    }
}
