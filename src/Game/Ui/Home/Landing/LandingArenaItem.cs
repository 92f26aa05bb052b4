/*
 * Fills the arena's entry from its model: the trophies with their icon once it is unlocked,
 * otherwise no icon and a text about what unlocks it.
 */
namespace Ostrel.Game.Ui.Home.Landing;

public sealed class LandingArenaItem : LandingItem
{
    public Sprite trophyIcon = null!;

    public void Refresh(LandingModel.ArenaModel model)
    {
        titleText.Text = Text("STR_ARENA_UNIVERSAL_NAME");
        if (model.Unlocked) SetSubTitle(trophyIcon, TextUtils.GetNumberWithSpacing(model.Trophies));
        else SetSubTitle(null, UiHelper.GetUnlockText(Root.User.Data.Globals.ArenaLockedLevelOrMission, "STR_AFTER_STAGE"));
        SetLocked(!model.Unlocked);
    }
}
