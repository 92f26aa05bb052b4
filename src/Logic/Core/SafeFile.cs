using System.Text;

namespace Ostrel.Logic.Core;

/// <summary>Files that are whole at any moment, also after a crash, and belong to their user alone.</summary>
public static class SafeFile
{
    public static void Write(string path, string text) => Write(path, stream => stream.Write(Encoding.UTF8.GetBytes(text)));

    /// <summary>Writes a file that is not there yet; false when somebody else was faster.</summary>
    public static bool TryCreate(string path, string text)
    {
        var fresh = $"{path}.{Guid.NewGuid():N}";
        WriteFresh(fresh, stream => stream.Write(Encoding.UTF8.GetBytes(text)));
        try
        {
            File.Move(fresh, path, overwrite: false);
            return true;
        }
        catch (IOException) when (File.Exists(path))
        {
            File.Delete(fresh);
            return false;
        }
    }

    public static void Write(string path, Action<Stream> write)
    {
        var fresh = path + ".new";
        File.Delete(fresh);
        WriteFresh(fresh, write);
        File.Move(fresh, path, overwrite: true);
    }

    private static void WriteFresh(string path, Action<Stream> write)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var stream = new FileStream(path, options);
        write(stream);
        stream.Flush(flushToDisk: true);
    }

    /// <summary>Puts a file that cannot be read out of the way, where a person can still look at it.</summary>
    public static void SetAside(string path) => File.Move(path, path + ".damaged", overwrite: true);
}
