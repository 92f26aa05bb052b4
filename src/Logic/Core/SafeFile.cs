using System.Text;

namespace Ostrel.Logic.Core;

/// <summary>Files that are whole at any moment, also after a crash, and belong to their user alone.</summary>
public static class SafeFile
{
    public static void Write(string path, string text) => Write(path, stream => stream.Write(Encoding.UTF8.GetBytes(text)));

    public static void Write(string path, Action<Stream> write)
    {
        var fresh = path + ".new";
        File.Delete(fresh);
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var stream = new FileStream(fresh, options))
        {
            write(stream);
            stream.Flush(flushToDisk: true);
        }
        File.Move(fresh, path, overwrite: true);
    }

    /// <summary>Puts a file that cannot be read out of the way, where a person can still look at it.</summary>
    public static void SetAside(string path) => File.Move(path, path + ".damaged", overwrite: true);
}
