using System.Text;

namespace Ostrel.Logic.Core;

/// <summary>Files that are whole at any moment, also after a crash, and belong to their user alone.</summary>
public static class SafeFile
{
    private const UnixFileMode UsersOwn = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <param name="path">Of the file.</param>
    /// <param name="text">All that is to stand in it.</param>
    /// <param name="forAll">Other users of the machine may read it, as they may the files beside it.</param>
    public static void Write(string path, string text, bool forAll = false) => Write(path, stream => stream.Write(Encoding.UTF8.GetBytes(text)), forAll);

    /// <inheritdoc cref="Write(string, string, bool)"/>
    public static void Write(string path, Action<Stream> write, bool forAll = false)
    {
        var fresh = path + ".new";
        File.Delete(fresh);
        try
        {
            WriteFresh(fresh, write, forAll);
            File.Move(fresh, path, overwrite: true);
        }
        catch (IOException)
        {
            // On a full disk others need its room.
            File.Delete(fresh);
            throw;
        }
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

    private static void WriteFresh(string path, Action<Stream> write, bool forAll)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!forAll && !OperatingSystem.IsWindows()) options.UnixCreateMode = UsersOwn;
        using var stream = new FileStream(path, options);
        write(stream);
        stream.Flush(flushToDisk: true);
    }

    /// <summary>Puts a file that cannot be read out of the way, where a person can still look at it.</summary>
    public static void SetAside(string path) => File.Move(path, path + ".damaged", overwrite: true);
}
