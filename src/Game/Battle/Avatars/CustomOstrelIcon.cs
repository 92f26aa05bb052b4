using System.Runtime.CompilerServices;
using Ostrel.Frame.Resources;

namespace Ostrel.Game.Battle.Avatars;

/// <summary>Shows the face of an avatar on the picture of its object, cut from the same drawing as its figure.</summary>
public class CustomOstrelIcon : Component, IOstrelIcon
{
    /// <summary>The face that a picture waits for, or shows. Rows are used again for somebody else before a slow one has come.</summary>
    private static readonly ConditionalWeakTable<Image, string> Wanted = [];

    /// <param name="picture">Shows the usual face when the body has none.</param>
    /// <param name="look">The body and what it wears; a look without a body is that of somebody unknown.</param>
    /// <param name="isPlayer">Whether it is the player himself.</param>
    /// <param name="mayBePhoto">Whoever has a photo is seen on it.</param>
    public static void ShowFace(Image picture, CustomizationConfig look, bool isPlayer, bool mayBePhoto = true)
    {
        if (mayBePhoto && PhotoAlbum.Of(look, isPlayer) is { } photo)
        {
            Wanted.AddOrUpdate(picture, "");
            picture.Enabled = true;
            PhotoAlbum.Shared.Show(picture, look, photo, isFramed: true);
            return;
        }

        var isUnknown = look.BodyId.Length == 0;
        var bodyId = isUnknown ? Globals.OstrelMale : look.BodyId;
        var wears = AvatarLook.Resolve(bodyId, look.SpriteOptions, enemy: isUnknown && !isPlayer, Wardrobe.Shared).Values;
        Wanted.AddOrUpdate(picture, wears.Count == 0 ? bodyId : "");
        if (wears.Count == 0)
        {
            Root.Instance.AsyncFactory.Ui.GetProfileIcon(bodyId, face =>
            {
                if (!picture.Alive() || !Wanted.TryGetValue(picture, out var wanted) || wanted != bodyId) return;
                if (face is null) ShowFace(picture, new CustomizationConfig(), isPlayer);
                else picture.Sprite = face;
            }, picture);
            return;
        }

        picture.Enabled = true;
        if (picture.Object.Stage.Painter.Animations.LoadPortrait("Rigs/" + bodyId, AvatarLook.WithoutStaff(wears)) is { } drawn) picture.Sprite = drawn;
    }

    /// <summary>The same avatar on a photo.</summary>
    /// <param name="photo">Pose and background, as values of its drawing.</param>
    public static void ShowPhoto(Image picture, CustomizationConfig look, IReadOnlyDictionary<string, string> photo)
    {
        var isFemale = look.BodyId == Globals.OstrelFemale;
        var wears = AvatarLook.Resolve(isFemale ? Globals.OstrelFemale : Globals.OstrelMale, look.SpriteOptions, enemy: false, Wardrobe.Shared).Values;
        var values = AvatarLook.WithoutStaff(wears).Concat(photo).ToDictionary();
        if (picture.Object.Stage.Painter.Animations.LoadPortrait(isFemale ? "Rigs/PhotoFemale" : "Rigs/PhotoMale", values, isRound: false) is { } drawn) picture.Sprite = drawn;
    }

    /// <summary>The player wears what he has chosen, anyone else the clothes of the body.</summary>
    void IOstrelIcon.Init(string bodyId, bool isPlayer)
    {
        var look = new CustomizationConfig { BodyId = bodyId };
        if (isPlayer) (look.SpriteOptions, look.ProfilePhotoUrl) = (Root.User.Customization.SpriteOptions, Root.User.Customization.ProfilePhotoUrl);
        ShowFace(Get<Image>()!, look, isPlayer);
    }
}

/// <summary>The player's own face: it changes with his look.</summary>
public sealed class UiPlayerIconController : CustomOstrelIcon
{
    private IUser? user;

    /// <summary>It belongs to a scene in which a photo would be out of place.</summary>
    public bool IsPainted { get; set; }

    protected override void OnStart()
    {
        user = Root.User;
        if (user is null) return;
        user.Events.OnVisualChanged += Refresh;
        Refresh();
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting && user is not null) user.Events.OnVisualChanged -= Refresh;
    }

    private void Refresh() => ShowFace(Get<Image>()!, user!.Customization, isPlayer: true, mayBePhoto: !IsPainted);
}
