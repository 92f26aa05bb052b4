/*
 * Checks that ExternTextureManager keeps pictures in an Images folder with an index in
 * PngCache.txt, and finds them again later. Each call of Open makes a new manager on the same
 * folder, so whatever it knows must come from the disk.
 */
using Ostrel.Frame.Resources;
using static Ostrel.Frame.Resources.ExternTextureManager;

namespace Ostrel.Game.Tests.Resources;

public sealed class ExternTextureManagerTests : IDisposable
{
    private static readonly byte[] Dot = Convert.FromBase64String(
        "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==");

    private readonly TestFolder data = new();

    public void Dispose() => data.Dispose();

    [Fact]
    public void Pictures_are_there_again_after_a_start()
    {
        Open().AddTexture("banner", new CacheTextureData { Timestamp = 7, FileName = "banner.png", Picture = Dot }, saveToFile: true);
        // The index holds only the time and the file name; the bytes of the picture go to the
        // file.
        Assert.Equal("""{"banner":{"Timestamp":7,"FileName":"banner.png"}}""", File.ReadAllText(Path.Combine(data, "PngCache.txt")));

        var cache = Open();
        var picture = cache.GetTexture("banner");
        Assert.Equal(1, picture!.Size.X);
        Assert.Same(picture, cache.GetTexture("banner"));
        cache.ClearAllTextureReferences();
        // Clearing drops the loaded sprite but not the entry, so the picture is read again as
        // another object.
        Assert.NotSame(picture, cache.GetTexture("banner"));
        Assert.Null(cache.GetTexture("unknown"));

        File.Delete(Path.Combine(data, "Images", "banner.png"));
        // The index still names the picture, but without its file the answer is null.
        Assert.Null(Open().GetTexture("banner"));
    }

    [Fact]
    public void A_damaged_index_is_set_aside()
    {
        File.WriteAllText(Path.Combine(data, "PngCache.txt"), "{ \"banner\": ");
        Assert.Empty(Open().PngCache);
        // The unreadable index is kept under another name, and the manager starts empty.
        Assert.True(File.Exists(Path.Combine(data, "PngCache.txt.damaged")));
    }

    [Theory]
    [InlineData("../device.json")]
    [InlineData("..")]
    [InlineData("C:evil")]
    [InlineData("")]
    public void Names_that_lead_out_of_the_folder_are_neither_written_nor_read(string name)
    {
        // A valid picture lies where the first name leads. If that name were followed, the last
        // check would get a sprite instead of null, or these bytes would be overwritten.
        File.WriteAllBytes(Path.Combine(data, "device.json"), Dot);
        var cache = Open();
        cache.AddTexture("bad", new CacheTextureData { FileName = name, Picture = [1] }, saveToFile: true);
        Assert.Empty(Directory.GetFiles(Path.Combine(data, "Images")));
        Assert.Equal(Dot, File.ReadAllBytes(Path.Combine(data, "device.json")));
        Assert.Null(Open().GetTexture("bad"));
    }

    private ExternTextureManager Open() => new(data, TestStage.Create().Painter.Sprites);
}
