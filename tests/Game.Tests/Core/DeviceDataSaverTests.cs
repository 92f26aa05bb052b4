/*
 * Checks the key-value store kept in device.json: what it writes, how it reads values of another
 * type, and what it does with a damaged file. Each test writes through one DeviceDataSaver, or
 * puts raw content into the file, and then reads through a new instance on the same folder, so the
 * values have to come from the disk. The folder belongs to the test instance and is disposed with
 * it.
 */
using System.Runtime.Versioning;
using Ostrel.Frame.Net;

namespace Ostrel.Game.Tests.Core;

public sealed class DeviceDataSaverTests : IDisposable
{
    private readonly TestFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Fact]
    public void Values_outlive_the_program_and_read_as_their_defaults_where_they_are_missing()
    {
        var saver = new DeviceDataSaver(folder);
        saver.Save("text", "né");
        saver.Save("float", 1.5f);
        saver.Save("flag", true);
        saver.Save("two", 2);
        saver.Save("gone", 1);
        saver.DeleteKey("gone");

        // A second instance knows nothing of the first, so what it returns was already on the disk
        // without any closing call.
        saver = new DeviceDataSaver(folder);

        // A flag can be read as a number: true comes back as 1.
        Assert.Equal(("né", 1.5f, true, 1, 2), (saver.GetString("text"), saver.GetFloat("float"), saver.GetBool("flag"), saver.GetInt("flag"), saver.GetInt("two")));
        // The reverse does not hold for every number, since 2 reads as false.
        Assert.False(saver.GetBool("two"));
        Assert.False(saver.HasKey("gone"));
        Assert.Equal(("", 0f, false, 0), (saver.GetString("gone"), saver.GetFloat("gone"), saver.GetBool("gone"), saver.GetInt("gone")));
        // A text read as a number gives the default and does not throw.
        Assert.Equal(0, saver.GetInt("text"));
    }

    [Fact]
    public void A_server_that_is_joined_has_keys_of_its_own()
    {
        var joined = new ServerController(new Uri("http://192.168.0.7:5000/"), "key", joined: true);
        new DeviceDataSaver(folder).Save("userKey", "mine");
        // The prefix keeps both values in one folder under the same key, so neither overwrites the
        // other.
        new DeviceDataSaver(folder, joined.Prefix).Save("userKey", "theirs");

        Assert.Equal("mine", new DeviceDataSaver(folder).GetString("userKey"));
        Assert.Equal("theirs", new DeviceDataSaver(folder, joined.Prefix).GetString("userKey"));
        // The address was given with a slash at its end, and Url comes without it.
        Assert.Equal("http://192.168.0.7:5000", joined.Url);
    }

    [Theory]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("""{"userKey":"u1",""")]
    public void A_damaged_file_is_set_aside_and_the_store_goes_on(string content)
    {
        var path = Path.Combine(folder, "device.json");
        File.WriteAllText(path, content);

        // The damaged content must not stop this save, and it has to survive next to the new file
        // under the added ending.
        new DeviceDataSaver(folder).Save("userKey", "u2");

        Assert.Equal("u2", new DeviceDataSaver(folder).GetString("userKey"));
        Assert.Equal(content, File.ReadAllText(path + ".damaged"));
    }

    [Fact]
    public void A_damaged_letter_spoils_only_its_text()
    {
        // The byte 0xFF cannot occur in UTF-8. It is read as the replacement character U+FFFD, and
        // the number after it stays readable.
        File.WriteAllBytes(Path.Combine(folder, "device.json"), [.. "{\"userKey\":\"u"u8, 0xFF, .. "\",\"lastResponseId\":7}"u8]);

        var saver = new DeviceDataSaver(folder);

        Assert.Equal(("u\uFFFD", 7), (saver.GetString("userKey"), saver.GetInt("lastResponseId")));
    }

    [Fact, UnsupportedOSPlatform("windows")]
    public void Only_the_user_may_read_the_keys()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "Files there belong to the user's own folder");
        new DeviceDataSaver(folder).Save("sessionKey", "secret");

        // The loop takes in whatever the store left in the folder, not device.json alone.
        foreach (var file in Directory.GetFiles(folder))
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
    }
}
