using Ostrel.Engine.Animation;

namespace Ostrel.Game.Ui.Home.Landing;

/// <summary>A chapter of the campaign.</summary>
public sealed class LandingLeagueItem : LandingItem
{
    public Sprite finishedIcon = null!;

    public Sprite missionIcon = null!;

    /// <summary>Shines behind the chapter in which the player is.</summary>
    public SceneObject activeChapterGlow = null!;

    public Animator finishAnimator = null!;

    /// <summary>How much of it is won, while it is being played.</summary>
    public SceneObject progress = null!;

    public RectTransform progressFill = null!;

    public LandingModel.LeagueModel Model { get; private set; } = null!;

    /// <summary>Who is through may still have left a side mission behind.</summary>
    private string Completion => Model.FinishedMission < Model.EndMission ? MissionRange : Text("STR_CHAPTER_COMPLETED");

    /// <summary>Why it is locked.</summary>
    private string Reason => Text("STR_AFTER_CHAPTER", "value", $"{Model.League - 1}");

    private string MissionRange => $"{Model.FinishedMission} / {Model.EndMission}";

    public void Refresh(LandingModel.LeagueModel model)
    {
        Model = model;
        caption.Text = Text("STR_MAP_CHAPTER", "value", $"{model.League}");
        titleText.Text = model.Name;
        mainImage.Sprite = Root.Instance.UiManager.Resources.GetSprite("landing", model.ImageName);
        if (!model.Unlocked) Show(null, Reason, locked: true);
        else if (model.Finished) Show(finishedIcon, Completion);
        else Show(missionIcon, MissionRange);
        activeChapterGlow.ActiveSelf = model.IsActive;
    }

    /// <summary>As it was before its last mission.</summary>
    public void SetCompletingState()
    {
        Show(missionIcon, MissionRange);
        activeChapterGlow.ActiveSelf = true;
    }

    public void SetLockState()
    {
        Show(null, Reason, locked: true);
        activeChapterGlow.ActiveSelf = false;
        ShowInfoButton(false);
    }

    public void SetUnlockingState()
    {
        Show(missionIcon, MissionRange);
        ShowInfoButton(true);
    }

    public void PlayFinishedAnim()
    {
        finishAnimator.SetTrigger("Finish");
        Root.Instance.Sound.PlaySfx("ChestImpact");
        Show(finishedIcon, Completion);
    }

    private void Show(Sprite? picture, string state, bool locked = false)
    {
        SetSubTitle(picture, state);
        progress.ActiveSelf = picture == missionIcon;
        progressFill.FillTo((float)Model.FinishedMission / Math.Max(1, Model.EndMission));
        SetLocked(locked);
    }
}
