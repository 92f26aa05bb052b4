/*
 * Checks how JSON text becomes a property tree and back, how a patch changes the configuration
 * that the game came with, and how Json handles members typed as an interface. The patch test
 * builds its objects in the local function Start, which parses the shipped text anew and applies
 * the patch kept in the folder. A second call of Start on the same folder therefore stands for a
 * restart of the game. xUnit makes a new instance for each test, so no two tests share a folder.
 */
using Ostrel.Game.Services.Core.Assets;
using Ostrel.Game.Services.Core.Configuration;

namespace Ostrel.Game.Tests.Services;

public sealed class ConfigTests : IDisposable
{
    private readonly TestFolder folder = new();

    public void Dispose() => folder.Dispose();

    [Theory]
    [InlineData("""{"a":"say \"hi\" \u00e9\n","b":[1,2.5,true,null],"c":{"d":""}}""", """{"a":"say \"hi\" é\n","b":[1,2.5,true,null],"c":{"d":""}}""")]
    [InlineData(""" { "a" : nul } """, """{"a":"nul"}""")]
    [InlineData("[]", "[]")]
    public void A_tree_is_read_and_written(string text, string written) => Assert.Equal(written, PropertyTree.FromJson(text).ToJson());

    [Theory]
    [InlineData("")]
    [InlineData("5")]
    [InlineData("""{"a":1""")]
    [InlineData("""{:1}""")]
    [InlineData("""{"a":"\x"}""")]
    [InlineData("""{"a":"\u12"}""")]
    [InlineData("""{"a":tr"ue}""")]
    [InlineData("""{"a":1} {""")]
    public void What_is_no_json_is_refused(string text) => Assert.Throws<InvalidJsonFormatException>(() => PropertyTree.FromJson(text));

    [Fact]
    public void A_patch_is_taken_back_by_the_next_one_and_holds_over_a_restart()
    {
        const string shipped = """{"CoreAssets":{"timeout":1,"serverConfig":{"url":"a"}},"consent":{"x":1}}""";
        var (config, patcher) = Start();
        var node = config.GetConfigNode<AssetsConfigNode>();
        var told = 0;
        node.UpdatedExternally += () => told++;

        // The patcher may touch CoreAssets alone, so consent/x stays 1 although the patch says 2.
        // The node that was fetched before sees the new values itself, and is told once for both.
        patcher.ApplyPatch("""{"CoreAssets":{"timeout":5,"temporaryResourcesRetention":9},"consent":{"x":2}}""");
        Assert.Equal((5, 9, 1), (node.Timeout, node.TemporaryResourcesRetention, told));
        Assert.Equal("1", $"{config.Tree.Find("consent/x")}");

        // Each patch starts from the shipped values and not from the patch before: timeout falls
        // back from 5 to 1, and the retention from 9 to 7, which the shipped text does not name.
        patcher.ApplyPatch("""{"CoreAssets":{"serverConfig":{"url":"b"}}}""");
        Assert.Equal((1, 7, "b", 2), (node.Timeout, node.TemporaryResourcesRetention, node.ServerConfig!.Url, told));

        // Damaged, repeated, or a value where a section stands: nothing changes, now or later.
        patcher.ApplyPatch("""{"CoreAssets":""");
        patcher.ApplyPatch("""{"CoreAssets":{"serverConfig":{"url":"b"}}}""");
        Assert.Equal(("b", 2), (node.ServerConfig.Url, told));
        // The url b can come only from what was kept in the folder, since the shipped text says a.
        Assert.Equal("b", Start().Config.GetConfigNode<AssetsConfigNode>().ServerConfig!.Url);
        patcher.ApplyPatch("""{"CoreAssets":5}""");
        patcher.ApplyPatch("""{"CoreAssets":{"timeout":3}}""");
        Assert.Equal((3, "a"), (node.Timeout, node.ServerConfig!.Url));

        // What does not fit leaves the value that the game came with.
        patcher.ApplyPatch("""{"CoreAssets":{"timeout":"soon","serverConfig":{"url":[]},"temporaryResourcesRetention":2}}""");
        // A patch is judged value by value: two misfits fall back to 1 and a, while the retention
        // of 2 beside them is taken.
        Assert.Equal((1, "a", 2), (node.Timeout, node.ServerConfig.Url, node.TemporaryResourcesRetention));
        Assert.Equal(1, Start().Config.GetConfigNode<AssetsConfigNode>().Timeout);

        // What a patch adds is gone with it.
        patcher.ApplyPatch("""{"CoreAssets":{"resources":[{"identifier":"map"}]}}""");
        Assert.Single(node.Resources);
        patcher.ApplyPatch("""{"CoreAssets":{"timeout":3}}""");
        Assert.Empty(node.Resources);

        // A new version of the game comes with a configuration of its own.
        Assert.Equal(1, Start("newer").Config.GetConfigNode<AssetsConfigNode>().Timeout);
        // The kept patch said timeout 3 and belonged to another hash, so it is dropped together
        // with its file.
        Assert.False(File.Exists(Path.Combine(folder, "lastPatch.json")));

        (Config Config, ConfigPatcher Patcher) Start(string hash = "hash")
        {
            var config = new Config(PropertyTree.FromJson(shipped));
            var patcher = new ConfigPatcher(config, hash, folder, new DeviceDataSaver(folder, ""), new HashSet<string> { "CoreAssets" });
            patcher.ApplyLastPatch();
            return (config, patcher);
        }
    }

    [Fact]
    public void Objects_name_only_known_types_and_keep_what_does_not_fit()
    {
        var json = new Json(new Dictionary<string, Type> { ["circle"] = typeof(Circle) });
        var drawing = new Drawing { Shapes = [new Circle { Radius = 2.5f }], Sizes = { ["a"] = 1 }, Made = TimeSpan.FromHours(1) };
        var text = json.SerializeToString(drawing);
        Assert.Equal("""{"shapes":[{"core_InstanceType":"circle","radius":2.5}],"sizes":{"a":1},"made":"01:00:00","count":3}""", text);
        Assert.Equal(2.5f, Assert.IsType<Circle>(Assert.Single(json.DeserializeFromString<Drawing>(text).Shapes)).Radius);

        // Neither shape survives: one names a type that is not in the map, the other names none.
        // The text for count leaves its initial 3, and of sizes only b fits, which makes 0, 3 and
        // 1.
        var odd = json.DeserializeFromString<Drawing>("""{"shapes":[{"core_InstanceType":"System.IO.FileInfo"},{}],"count":"many","unknown":1,"sizes":{"a":"x","b":2}}""");
        Assert.Equal((0, 3, 1), (odd.Shapes.Count, odd.Count, odd.Sizes.Count));
    }

    public interface IShape;

    public sealed class Circle : IShape
    {
        public float Radius { get; set; }
    }

    public sealed class Drawing
    {
        public List<IShape> Shapes { get; set; } = [];

        public Dictionary<string, int> Sizes { get; set; } = [];

        public TimeSpan Made { get; set; }

        public int Count { get; set; } = 3;
    }
}
