using Microsoft.Data.Sqlite;

namespace Ostrel.Server.Tests;

public sealed class HostingTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("ostrel-server-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task Starts_on_a_free_loopback_port_and_keeps_its_key_to_its_user()
    {
        string key;
        await using (var first = await Start())
        await using (var second = await Start())
        {
            Assert.True(first.Address.IsLoopback);
            Assert.NotEqual(first.Address, second.Address);
            Assert.Equal(first.Key, second.Key);
            key = first.Key;
        }

        await using var again = await Start();
        Assert.Equal(key, again.Key);
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(Path.Combine(folder, "signing.key")));
    }

    [Fact]
    public async Task A_damaged_store_is_set_aside_whole()
    {
        var damaged = "this was a database once"u8.ToArray();
        File.WriteAllBytes(Path.Combine(folder, "game.db"), damaged);

        await using var server = await Start();

        var aside = Assert.Single(Directory.GetFiles(folder, "game.db.damaged-*"));
        Assert.Equal(damaged, File.ReadAllBytes(aside));
    }

    [Fact]
    public async Task A_store_of_a_newer_version_is_refused_and_left_alone()
    {
        using (var newer = new SqliteConnection($"Data Source={Path.Combine(folder, "game.db")};Pooling=False"))
        {
            newer.Open();
            var command = newer.CreateCommand();
            command.CommandText = "CREATE TABLE future (x); PRAGMA user_version = 1000000";
            command.ExecuteNonQuery();
        }

        await Assert.ThrowsAsync<InvalidOperationException>(Start);
        Assert.Empty(Directory.GetFiles(folder, "*.damaged-*"));
    }

    private Task<GameServer> Start() => GameServer.StartAsync(new ServerOptions { DataFolder = folder });
}
