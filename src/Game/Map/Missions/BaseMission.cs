using Ostrel.Engine.Animation;
using Ostrel.Engine.Ui;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Map.Missions;

/// <summary>
/// A mission on the map: a disc that tells how it stands, its number, what it gives, and the flag with the player's face
/// when he has chosen it.
/// </summary>
public class BaseMission : Component, IPointerClick
{
    private Sprite? mainPogSprite;

    /// <summary>The player has tapped the mission of that id.</summary>
    public event Action<string>? OnClick;

    public enum MissionType
    {
        Main,
        Side,
    }

    public Animator Animator = null!;

    public Flag FlagGo = null!;

    /// <summary>The number of a mission on the main path.</summary>
    public Label Label = null!;

    /// <summary>Where the number stands while a padlock covers the disc, and how large it is there.</summary>
    public Vector2 LockedLabelPlace;

    public float LockedLabelScale = 1;

    /// <summary>Marks a mission beside the path.</summary>
    public SceneObject Infinity = null!;

    public SpriteRenderer Pog = null!;

    /// <summary>What the mission gives, with a glow behind it.</summary>
    public SpriteRenderer Icon = null!;

    public SceneObject MapIconGlow = null!;

    public MapIcon MapIcon = null!;

    public SceneObject PortraitContainer = null!;

    /// <summary>Holds a photo; a face needs none.</summary>
    public SceneObject PhotoFrame = null!;

    public Sprite MainPog = null!;

    public Sprite LockPog = null!;

    public Sprite CampPog = null!;

    public Sprite FinishedPog = null!;

    /// <summary>Tints missions that give a chest.</summary>
    public Color BossMissionColor = Color.White;

    public List<Sprite> MapIcons = [];

    public string Id { get; set; } = "";

    /// <summary>The name of the mission's own icon, which need not be the one that is seen.</summary>
    public string MapIconName { get; set; } = "";

    public Def.MissionState State { get; private set; }

    /// <summary>The player's flag stands here.</summary>
    public bool IsFlagShown { get; set; }

    private static bool MissionsRepeat => Root.Instance.Experimentation.Passes(Experimentation.RepeatableMissions);

    public void Init(MissionType type)
    {
        FlagGo.Show(false);
        mainPogSprite = type == MissionType.Main ? MainPog : CampPog;
        Infinity.ActiveSelf = type == MissionType.Side;
        Label.Object.ActiveSelf = type == MissionType.Main;
        Pog.Sprite = mainPogSprite;
        Root.User.Events.OnVisualChanged += RefreshPhoto;
        RefreshPhoto();
    }

    /// <summary>A locked mission only tells what unlocks it, a finished one that it is won, unless missions can be played again.</summary>
    public void SetState(Def.MissionState state)
    {
        State = state;
        Pog.Sprite = state switch
        {
            Def.MissionState.Finished => FinishedPog,
            Def.MissionState.Locked => LockPog,
            _ => mainPogSprite,
        };
        if (state == Def.MissionState.Locked)
        {
            Label.Transform.LocalPosition = new Vector3(LockedLabelPlace, 0);
            Label.Transform.LocalScale = new Vector3(new Vector2(LockedLabelScale), 1);
        }

        if (MapIconName.EndsWith("chest", StringComparison.Ordinal)) Pog.Color = BossMissionColor;
        FlagGo.Collider.Enabled = state == Def.MissionState.Unlocked || (state == Def.MissionState.Finished && MissionsRepeat);
    }

    public virtual void SetOrder(int order) => Label.Text = $"{order}";

    /// <summary>Shows what the mission gives; a name without a picture shows nothing.</summary>
    public void SetMapIcon(string? name)
    {
        if (string.IsNullOrEmpty(name)) return;
        Icon.Sprite = MapIcons.Find(icon => icon.Name == name);
    }

    /// <summary>Neither a finished mission nor the chosen one shows what it gives.</summary>
    public void SetMapIconShown(bool show) => Icon.Object.ActiveSelf = MapIconGlow.ActiveSelf =
        show && Icon.Sprite is not null && State != Def.MissionState.Finished && Id != WorldMapUtils.Current.GetLastSelectedMissionId();

    public void PlayFlagOpenAnim(bool instant)
    {
        FlagGo.Show(true);
        if (instant) FlagGo.FlagAnimator.Play("Idle", 1);
        else FlagGo.FlagAnimator.SetTrigger("open");
    }

    public void PlayFlagCloseAnim(bool instant)
    {
        if (!FlagGo.IsActive()) return;
        if (instant) FlagGo.FlagAnimator.Play("Hiding", 1);
        else FlagGo.FlagAnimator.SetTrigger("close");
    }

    public void PlayIntroducePopupAnim() => Animator.SetTrigger("popin");

    void IPointerClick.OnClick(PointerEvent pointer)
    {
        Root.Instance.Sound.PlaySfx("ButtonClick");
        if (State == Def.MissionState.Locked) TellWhatUnlocksIt();
        else if (State == Def.MissionState.Finished && !MissionsRepeat) TooltipPopUpController.Tell(Root.Instance.Text.GetText("STR_STAGE_WON"), Object);
        else OnClick?.Invoke(Id);
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting) Root.User.Events.OnVisualChanged -= RefreshPhoto;
    }

    private void TellWhatUnlocksIt()
    {
        if (Root.User.Data.Missions[Id].PreviousMissionId is not { } before) return;
        Animator.SetTrigger("refuse");
        var text = Root.Instance.Text.GetText("STR_UNLOCK_AFTER_MISSION", "mission", $"{WorldMapUtils.Current.GetMainMissionAbsoluteOrder(before) + 1}");
        TooltipPopUpController.Tell(text, Object);
    }

    /// <summary>Puts the player's present face on the flag.</summary>
    private void RefreshPhoto()
    {
        var look = Root.User.Customization;
        var (body, photo) = (look.BodyId, PhotoAlbum.Of(look, isPlayer: true));
        PhotoFrame.ActiveSelf = photo is not null;
        Root.Instance.AsyncFactory.Ui.CreateOstrelPortrait(PortraitContainer, isPlayer: true, body, portrait =>
        {
            if (portrait is null) return;
            Layers.SetLayer(portrait, ObjectLayers.Default);
            if (photo is not null) PhotoAlbum.Shared.Show(portrait.Get<Image>()!, look, photo);
            foreach (var other in PortraitContainer.Children.Where(other => other != portrait).ToArray()) other.Destroy();
        });
    }
}
