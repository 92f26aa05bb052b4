namespace Ostrel.Tools;

/// <summary>Where a life is kept that nobody goes on with: in memory if the system has a folder there, and gone in the end.</summary>
public sealed class PassingFolder : IDisposable
{
    private const string Memory = "/dev/shm";

    public string Path { get; } = Directory.CreateDirectory(System.IO.Path.Combine(Directory.Exists(Memory) ? Memory : System.IO.Path.GetTempPath(), $"ostrel-{Guid.NewGuid():N}")).FullName;

    public void Dispose() => Directory.Delete(Path, recursive: true);
}
