using System.Text;

namespace Ostrel.Logic.Core;

/// <summary>Files that are whole at any moment, also after a crash, and belong to their user alone.</summary>
public static class SafeFile
{
    private const UnixFileMode UsersOwn = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    public static void Write(string path, string text) => Write(path, stream => stream.Write(Encoding.UTF8.GetBytes(text)));

    public static void Write(string path, Action<Stream> write)
    {
        var fresh = path + ".new";
        File.Delete(fresh);
        WriteFresh(fresh, write);
        File.Move(fresh, path, overwrite: true);
    }

    /// <summary>One that is there already stays as it is.</summary>
    public static void CreateFolder(string path)
    {
        if (OperatingSystem.IsWindows()) Directory.CreateDirectory(path);
        else Directory.CreateDirectory(path, UsersOwn | UnixFileMode.UserExecute);
    }

    /// <summary>Takes a file that something else has made from all others.</summary>
    public static void KeepToUser(string path)
    {
        if (!OperatingSystem.IsWindows()) File.SetUnixFileMode(path, UsersOwn);
    }

    private static void WriteFresh(string path, Action<Stream> write)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UsersOwn;
        using var stream = new FileStream(path, options);
        write(stream);
        stream.Flush(flushToDisk: true);
    }

    /// <summary>Puts a file that cannot be read out of the way, where a person can still look at it.</summary>
    public static void SetAside(string path) => File.Move(path, path + ".damaged", overwrite: true);
}
