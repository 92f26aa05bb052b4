using Ostrel.Frame.Resources;
using Ostrel.Game.Services.Core.Assets;

namespace Ostrel.Game.Services.CrossPromo;

/// <summary>Where tales come from. What is only a path lies on the game's own server.</summary>
/// <param name="ownServer">Its address, once it can be asked.</param>
public sealed class TaleServer(Func<Task<string>> ownServer)
{
    /// <summary>What a tester wishes it to be: slow, empty, failing or capped.</summary>
    public string Mood { get; set; } = "";

    /// <summary>In which tales are told.</summary>
    public string Language { get; set; } = DeviceLanguages.Default;

    public async Task<string> AddressOf(string link) => link.StartsWith('/') ? AssetCache.CombineUri(await ownServer(), link) : link;

    /// <summary>Where to ask for tales; the path of the server's address does not matter.</summary>
    public async Task<Uri> AddressOf(string server, string route) => new(new Uri(await AddressOf(server)), $"{route}?lang={Language}{(Mood.Length == 0 ? "" : $"&mood={Mood}")}");
}
