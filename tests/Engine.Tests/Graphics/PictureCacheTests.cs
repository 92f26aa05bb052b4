/*
 * Checks the files in which a picture cache keeps its rasters, in a real folder that lives as long
 * as one test. One test trims the cache to a size and looks at which keys can still be read; the
 * other reads and writes a single key from many threads.
 */
using Ostrel.Engine.Graphics.Pictures;

namespace Ostrel.Engine.Tests.Graphics;

public sealed class PictureCacheTests : IDisposable
{
    private readonly TempContent content = new();

    public void Dispose() => content.Dispose();

    [Fact]
    public void The_pictures_written_last_stay_when_room_is_made()
    {
        var folder = content.Folder.Root;
        var cache = new PictureCache(folder, new ListLog());
        string[] keys = ["oldest", "older", "newest"];
        foreach (var key in keys)
        {
            cache.Write(key, new Raster(new PixelBlock(1, 1, [1, 2, 3, 4]), 0, 0));
            // Set by hand, a day apart, because files written this quickly could bear the same
            // time.
            File.SetLastWriteTimeUtc(Path.Combine(folder, key + ".picture"), DateTime.UnixEpoch.AddDays(Array.IndexOf(keys, key)));
        }

        var size = new FileInfo(Path.Combine(folder, "newest.picture")).Length;
        cache.Trim(2 * size);
        Assert.Equal([false, true, true], keys.Select(key => cache.Read(key) is not null));
    }

    [Fact]
    public void A_picture_can_be_read_while_others_write_it()
    {
        var log = new ListLog();
        var cache = new PictureCache(content.Folder.Root, log);
        cache.Write("same", new Raster(new PixelBlock(1, 1, [1, 2, 3, 4]), 0, 0));
        Parallel.For(0, 500, turn =>
        {
            if (turn % 2 == 0) Assert.NotNull(cache.Read("same"));
            else cache.Write("same", new Raster(new PixelBlock(1, 1, [1, 2, 3, 4]), 0, 0));
        });
        Assert.Empty(log.Lines);
        // One key leaves one file, so no helper file of a write may stay behind.
        Assert.Single(Directory.GetFiles(content.Folder.Root));
    }
}
