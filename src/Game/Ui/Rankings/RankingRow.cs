using Ostrel.Game.Battle.Avatars;

namespace Ostrel.Game.Ui.Rankings;

/// <summary>
/// A row or a header of a <see cref="RankingList"/>. Its template has those of the widgets that it needs; one that shows more
/// than these has a component of its own.
/// </summary>
public class RankingRow : UiComponent
{
    public Label? position;
    public Label? playerName;
    public Label? trophies;
    public Label? detail;

    /// <summary>The face of a player.</summary>
    public Image? portrait;

    /// <summary>Has room for a photo, which is seen in place of the face.</summary>
    public SceneObject? photo;
    public Image? print;

    /// <summary>A clan's flag, a league's emblem.</summary>
    public Image? picture;

    public SceneObject? vipBadge;

    /// <summary>Seen only on the player's own row.</summary>
    public SceneObject? ownMark;

    public event Action? Clicked;

    /// <summary>Whom it stands for now; null on a header.</summary>
    public RankingEntry? Entry { get; private set; }

    public RankingBand? Band { get; private set; }

    public virtual void Show(RankingEntry entry)
    {
        (Entry, Band) = (entry, null);
        position?.Text = entry.Position > 0 ? $"{entry.Position}." : "";
        Write(entry.Name, entry.Detail, entry.Picture);
        trophies?.Text = $"{entry.Score}";
        vipBadge?.ActiveSelf = entry.Vip;
        ownMark?.ActiveSelf = entry.IsOwn;
        if (portrait is null) return;
        portrait.Object.ActiveSelf = entry.Look is not null;
        photo?.ActiveSelf = false;
        if (entry.Look is not { } look) return;
        if (photo is null || PhotoAlbum.Of(look, entry.IsOwn) is not { } taken)
        {
            CustomOstrelIcon.ShowFace(portrait, look, entry.IsOwn);
            return;
        }

        (photo.ActiveSelf, portrait.Object.ActiveSelf) = (true, false);
        PhotoAlbum.Shared.Show(print!, look, taken);
    }

    public virtual void Show(RankingBand band)
    {
        (Entry, Band) = (null, band);
        Write(band.Title, band.Detail, band.Picture);
    }

    protected override void OnCreated()
    {
        if (Get<CButton>() is { } button) button.Clicked += () => Clicked?.Invoke();
    }

    private void Write(string name, string about, string? picturePath)
    {
        playerName?.Text = name;
        detail?.Text = about;
        if (picture is null) return;
        picture.Object.ActiveSelf = picturePath is not null;
        if (picturePath is not null) picture.Sprite = Root.Instance.Res.Load<Sprite>(picturePath);
    }
}
