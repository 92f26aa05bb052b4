/*
 * Lets the player compose a profile photo from a body, a pose and a place. Show starts from the
 * stored photo or a default, a click on an offer replaces one part of the choice, and ShowChoice
 * draws the canvas and the marks from it. The shutter button only triggers an animation; the
 * clip's "taken" event sends the choice, and the reply closes the window. The names of the scene
 * children carry the ids.
 */
using Ostrel.Engine.Animation;
using Ostrel.Game.Battle.Avatars;

namespace Ostrel.Game.Ui.Studio;

/// <summary>At the photographer's: who, how and where. The canvas shows at once what the photo will be.</summary>
public sealed class PhotoWindow : GameWindow<PhotoWindow>, IClipEvents
{
    private const string PosePrefix = "pose-", PlacePrefix = "place-";

    private PhotoChoice choice = null!;
    private bool isTaken;

    public Image photo = null!;

    /// <summary>In each of them one child is chosen.</summary>
    public SceneObject poses = null!;
    public SceneObject places = null!;
    public SceneObject who = null!;
    public CButton BtnTakePhoto = null!;
    public CButton BtnNoPhoto = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        var look = Context.User.Customization;
        // The stored photo counts only if it parses and the album has both its pose and its place.
        // In the default, a body other than OstrelFemale becomes OstrelMale.
        choice = PhotoChoice.Parse(look.ProfilePhotoUrl) is { } last && PhotoAlbum.Shared.Poses.ContainsKey(last.Pose) && PhotoAlbum.Shared.Places.ContainsKey(last.Place)
            ? last
            : new(look.BodyId == Globals.OstrelFemale ? Globals.OstrelFemale : Globals.OstrelMale, "hurrah", "soup");
        Offer(poses, PosePrefix, pose => choice with { Pose = pose });
        Offer(places, PlacePrefix, place => choice with { Place = place });
        Offer(who, "", body => choice with { BodyId = body });
        BtnNoPhoto.Object.ActiveSelf = !string.IsNullOrEmpty(look.ProfilePhotoUrl);
        BtnNoPhoto.Clicked += () => Context.User.Actions.UpdatePhoto(null, _ => Close()).Covered();
        BtnTakePhoto.Clicked += () => View.Animator?.SetTrigger("Cheese");
        BtnBack.Clicked += Close;
        ShowChoice();
    }

    void IClipEvents.OnClipEvent(ClipEvent happening, AnimationClip clip)
    {
        // Ignores a second "taken" while a request is under way. The flag falls when the request
        // ends, so a failed one can be repeated.
        if (happening.Name != "taken" || isTaken) return;
        isTaken = true;
        Context.SoundManager.PlaySfx("CardReady");

        // Whoever has his photo taken wants to be seen on it.
        Root.Instance.GameOptions.SetFacebookPhoto(true);
        Context.User.Actions.UpdatePhoto(choice, _ => Close()).Covered().Finally(_ => isTaken = false);
    }

    private void Offer(SceneObject row, string prefix, Func<string, PhotoChoice> choose)
    {
        foreach (var offer in row.Children)
        {
            offer.Get<CButton>()!.Clicked += () =>
            {
                // Cuts the prefix off, so "pose-hurrah" gives "hurrah". The other two parts are
                // those chosen at the time of the click.
                choice = choose(offer.Name[prefix.Length..]);
                ShowChoice();
            };
        }
    }

    private void ShowChoice()
    {
        var (album, look) = (PhotoAlbum.Shared, Context.User.Customization);
        album.Show(photo, look, choice);
        foreach (var pose in poses.Children)
        {
            // Each small picture has its own pose but the body and place chosen now, so it changes
            // with them.
            album.ShowPose(pose.Child("picture")!.Get<Image>()!, look, choice with { Pose = pose.Name[PosePrefix.Length..] });
            Mark(pose, PosePrefix + choice.Pose);
        }

        foreach (var place in places.Children) Mark(place, PlacePrefix + choice.Place);
        foreach (var body in who.Children) Mark(body, choice.BodyId);

        static void Mark(SceneObject offer, string chosen) => offer.Child("chosen")!.ActiveSelf = offer.Name == chosen;
    }
}
