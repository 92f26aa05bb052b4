using Ostrel.Game.Services.Core.Configuration;

namespace Ostrel.Game.Services.Core.Assets;

/// <summary>Which files lie on servers, where, and in which version they are needed.</summary>
public sealed class AssetsConfigNode : ConfigNode, IKeyedNode
{
    public static string ConfigKey => "CoreAssets";

    /// <summary>Milliseconds in which a transfer must move.</summary>
    public int Timeout { get; set; } = 60000;

    /// <summary>Days that a file fetched by its address is kept without being used.</summary>
    public int TemporaryResourcesRetention { get; set; } = 7;

    public AssetsServerConfig? ServerConfig { get; set; }

    public List<AssetsResource> Resources { get; set; } = [];

    public AssetsResource FindResource(string name) => Resources.Find(resource => resource.Identifier == name)
        ?? throw new ArgumentException($"Could not find resource named \"{name}\" in Assets config.");

    /// <summary>A variant's own server, or the common one.</summary>
    public AssetsServerConfig? GetServerConfig(AssetsResourceVariant variant) =>
        string.IsNullOrEmpty(variant.CustomServerConfig?.Url) ? ServerConfig : variant.CustomServerConfig;
}

public sealed class AssetsServerConfig
{
    /// <summary>Without a host it is a path on the game's own server.</summary>
    public string Url { get; set; } = "";
}

/// <summary>A file by its name, in one form or several: small and large, for example.</summary>
public sealed class AssetsResource
{
    public string Identifier { get; set; } = "";

    public AssetsResourceVariant? DefaultVariant { get; set; }

    public List<AssetsResourceVariant> Variants { get; set; } = [];

    public IEnumerable<AssetsResourceVariant> GetVariants() => Variants.Count > 0 ? Variants : DefaultVariant is null ? [] : [DefaultVariant];

    /// <param name="defaultVariants">What to take where several are there.</param>
    public AssetsResourceVariant GetVariant(ICollection<string> defaultVariants)
    {
        if (Variants.Count == 0 && DefaultVariant is not null) return DefaultVariant;
        return Variants.Find(variant => defaultVariants.Contains(variant.Identifier)) ?? throw new ArgumentException(
            $"Resource with identifier \"{Identifier}\" contains at least one variant. None from default variants were found. Use GetVariant with variantName instead.");
    }

    public AssetsResourceVariant GetVariant(string identifier) => Variants.Find(variant => variant.Identifier == identifier)
        ?? throw new ArgumentException($"Variant with identifier \"{identifier}\" does not exist in \"{Identifier}\" resource.");
}

public sealed class AssetsResourceVariant
{
    public string Identifier { get; set; } = "";

    /// <summary>Of a bundle: while one of that name is open, nobody opens it again.</summary>
    public string ResourceName { get; set; } = "";

    /// <summary>A copy in the cache must be at least this new.</summary>
    public uint RequiredVersion { get; set; } = 1;

    public string ServerRelativePath { get; set; } = "";

    public AssetsServerConfig? CustomServerConfig { get; set; }

    /// <summary>Below the game's content, if a copy came with it.</summary>
    public string StreamingAssetsPath { get; set; } = "";

    public uint VersionInStreamingAssets { get; set; } = 1;
}
