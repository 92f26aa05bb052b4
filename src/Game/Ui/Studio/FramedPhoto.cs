/*
 * Draws the player's picture and draws it again whenever the visual-changed event fires. The
 * switch saves its option and fires that same event, so drawing happens only in Refresh.
 */
using Ostrel.Game.Battle.Avatars;

namespace Ostrel.Game.Ui.Studio;

/// <summary>The player's photo on the wall, with a switch below it: his photo or his figure. The frame leads to the photographer.</summary>
public sealed class FramedPhoto : UiComponent
{
    /// <summary>
    /// The user subscribed to in OnStart, kept so that OnDestroyed unsubscribes from that same one;
    /// null if there was none.
    /// </summary>
    private IUser? user;

    public Image picture = null!;

    /// <summary>Only whoever has a photo can choose.</summary>
    public SceneObject choice = null!;
    public SwitchController BtnUseFcbPhoto = null!;

    protected override void OnCreated()
    {
        Get<CButton>()!.Clicked += static () => PhotoWindow.Open();
        BtnUseFcbPhoto.OnSwitched += UseFcbPhotoClick;
    }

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

    private static void UseFcbPhotoClick(SwitchController control)
    {
        Root.Instance.GameOptions.SetFacebookPhoto(control.On);
        Root.User.Events.FireVisualChanged();
    }

    private void Refresh()
    {
        var look = Root.User.Customization;
        // Null hides the switch and puts the face in the photo's place.
        var photo = PhotoAlbum.Of(look, isPlayer: false);
        choice.ActiveSelf = photo is not null;
        // Read anew at each refresh, because PhotoWindow sets this option too.
        BtnUseFcbPhoto.Init(SwitchController.SwitchType.ST_FCB_PHOTO, Root.Instance.DataSaver.GetBool(OptionsDefs.Options.UseFacebookPhoto));
        if (photo is not null) PhotoAlbum.Shared.Show(picture, look, photo);
        else CustomOstrelIcon.ShowFace(picture, look, isPlayer: true);
    }
}
