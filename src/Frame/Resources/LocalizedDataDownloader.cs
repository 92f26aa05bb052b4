using System.Text.RegularExpressions;
using Ostrel.Frame.Ui;
using static Ostrel.Frame.Resources.ExternTextureManager;

namespace Ostrel.Frame.Resources;

/// <summary>
/// Puts a picture that the server publishes on the image beside it: the one in the player's language, else the one for all.
/// It stays on this device. Until it has come, and where there is none, the image keeps the picture of its template.
/// </summary>
public sealed partial class LocalizedDataDownloader : Component
{
    private const string Everybody = "default";

    private string wanted = "";

    /// <param name="folder">"Events", "Offers", "Messages" or "LiveOpsEvents".</param>
    /// <param name="name">A file without its language, such as "party.svg".</param>
    /// <param name="isNeeded">The image has none that would do as well.</param>
    public void Show(string folder, string? name, bool isNeeded = true)
    {
        if (string.IsNullOrEmpty(name)) return;
        if (!PlainName().IsMatch(name))
        {
            Stage.Log.Error($"\"{name}\" is no name of a picture");
            return;
        }

        var locale = Root.Instance.DataSaver.GetString(KXUiConfig.DataKey.Locale);
        wanted = $"{folder}/{Localize(name, locale)}";
        if (Root.Instance.Res.ExTextureLoader.GetTexture(wanted) is { } known) Get<Image>()!.Sprite = known;
        else if (!Root.Instance.Res.ExTextureLoader.Missing.Contains(wanted)) StartTask(Download(wanted, [wanted, $"{folder}/{Localize(name, Everybody)}"], isNeeded));
    }

    /// <summary>"sale.big.png" becomes "sale.big_French.png".</summary>
    public static string Localize(string name, string locale) =>
        name.Contains('.', StringComparison.Ordinal) ? TextUtils.InsertBeforeSuffix($"_{locale}", name) : $"{name}_{locale}";

    private IEnumerator<Wait> Download(string id, string[] files, bool isNeeded)
    {
        foreach (var file in files)
        {
            var download = Root.Instance.Session.Connection.DownloadPicture(file);
            yield return Wait.For(download);
            if (download.Result is not { } picture) continue;
            var pictures = Root.Instance.Res.ExTextureLoader;
            pictures.AddTexture(id, new CacheTextureData { Timestamp = Clock.UnixTime.ToUnixTimeSeconds(), FileName = file.Replace('/', '_'), Picture = picture }, saveToFile: true);
            if (pictures.GetTexture(id) is not { } sprite) continue;
            if (id == wanted) Get<Image>()!.Sprite = sprite;
            yield break;
        }

        Root.Instance.Res.ExTextureLoader.Missing.Add(id);
        if (isNeeded) Stage.Log.Warning($"The server has no picture {id}");
    }

    [GeneratedRegex(@"^[A-Za-z0-9_-]+(\.[A-Za-z0-9_-]+)*\z")]
    private static partial Regex PlainName();
}
