using System.Text.Json;

namespace Ostrel.Game.Battle.Avatars;

/// <summary>What the photographer offers, each as values of the drawing of a photo.</summary>
public sealed class PhotoAlbum
{
    private const string Frame = "photo-frame";

    private static readonly Dictionary<string, string> NoPlace = new() { ["place"] = "none" };

    public static PhotoAlbum Shared => field ??= Read();

    public Dictionary<string, Dictionary<string, string>> Poses { get; init; } = [];

    public Dictionary<string, Dictionary<string, string>> Places { get; init; } = [];

    /// <summary>Whether others see the photo of somebody with that look, and the player himself his own.</summary>
    public static PhotoChoice? Of(CustomizationConfig look, bool isPlayer) =>
        PhotoChoice.Parse(look.ProfilePhotoUrl) is { } photo && Shared.Poses.ContainsKey(photo.Pose) && Shared.Places.ContainsKey(photo.Place)
        && (!isPlayer || Root.Instance.DataSaver.GetBool(OptionsDefs.Options.UseFacebookPhoto)) ? photo : null;

    /// <param name="isFramed">Nothing round the picture frames it.</param>
    public void Show(Image picture, CustomizationConfig look, PhotoChoice photo, bool isFramed = false)
    {
        var values = new Dictionary<string, string>(Places[photo.Place].Concat(Poses[photo.Pose]));
        if (isFramed) values["frame"] = Frame;
        CustomOstrelIcon.ShowPhoto(picture, Dressed(look, photo.BodyId), values);
    }

    /// <summary>Only how somebody would stand there.</summary>
    public void ShowPose(Image picture, CustomizationConfig look, PhotoChoice photo) =>
        CustomOstrelIcon.ShowPhoto(picture, Dressed(look, photo.BodyId), new Dictionary<string, string>(NoPlace.Concat(Poses[photo.Pose])));

    private static CustomizationConfig Dressed(CustomizationConfig look, string body) => new() { BodyId = body, SpriteOptions = look.SpriteOptions };

    private static PhotoAlbum Read() =>
        JsonSerializer.Deserialize<PhotoAlbum>(Root.Instance.Res.ReadText("Rigs/Photos.json")!, JsonSerializerOptions.Web)!;
}
