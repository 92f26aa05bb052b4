namespace Ostrel.Game.Services.Core.Assets;

/// <summary>What stands beside a file of the cache.</summary>
public sealed class AssetMetadata
{
    public uint FileVersion { get; set; }

    public string? MimeType { get; set; }

    /// <summary>With its dot; empty for what no program opens by itself.</summary>
    public string FileExtension { get; set; } = "";

    /// <summary>A file of another length is damaged. Unknown in older entries.</summary>
    public long? FileLength { get; set; }
}
