/*
 * A click on a main frame button is answered in two steps: the switch opens the content or a
 * message, then the shared tail moves the selection, shows or hides the map and changes the music.
 * A locked button gets no further than the start of that tail. Cards take a detour through a
 * coroutine while the team is still being updated, and finish their work there.
 */
using Ostrel.Frame.Ui.MainFrame;
using Names = Ostrel.Frame.Ui.ObjectNames.MainFrame;

namespace Ostrel.Game.Ui;

/// <summary>Opens the section that belongs to each button, or tells why it is still locked.</summary>
public sealed class KXMainFrameHandler : IMainFrameHandler
{
    public void OnMainButtonSelected(MainFrameButton button, MainFrameController mainFrame)
    {
        switch (button.Id)
        {
            // The first match wins, so the guarded cases stand above the plain list that names the
            // same ids. A locked button gets its message even while a team update is pending.
            case Names.Cards when !button.Interactable:
                UiMessageBox.OpenMessage(Text("STR_LOCKED"), UiHelper.GetUnlockText(Globals.PartyLockedLevelOrMission, "STR_UNLOCK_AFTER_MISSION"));
                break;
            case Names.Cards when Root.Instance.PublicHandler.IsWaitingForTeamUpdate:
                mainFrame.View.Select(button);
                Root.Instance.StartTask(WaitForTeamUpdate(() =>
                {
                    mainFrame.OpenContent(ObjectNames.Sections.Cards);
                    ShowMap(mainFrame, false);
                }));
                // Leaves the method and not just the switch: the selection is made already, and
                // the callback opens the content and hides the map once the wait is over.
                return;
            case Names.Clans when !button.Interactable:
                MessageController.Open(new()
                {
                    Title = Text("STR_CLAN"),
                    Message = UiHelper.GetUnlockText(Globals.ClanLockedLevelOrMission, "STR_UNLOCK_AFTER_MISSION_TEMP"),
                }, name: KXUiConfig.Window.ClanLockedWindow);
                break;
            case Names.YVArena when !button.Interactable:
                OpenArenaLockedDialog();
                break;
            case Names.Battle:
                mainFrame.OpenContent(Root.Instance.Experimentation.Passes(Experimentation.LandingScreen) ? ObjectNames.Sections.Map : ObjectNames.Sections.OnlyMap);
                break;
            case Names.Cards or Names.Shop or Names.Options or Names.Clans or Names.Profile or Names.YVArena or Names.Landing:
                // The section's name is the button's id with "Content" behind it, so an id added
                // to this list needs a section of that name.
                mainFrame.OpenContent(button.Id + "Content");
                break;
        }

        // After the message for a locked button, selection, map and music stay as they were.
        if (!button.Interactable) return;
        mainFrame.View.Select(button);
        ShowMap(mainFrame, button.Id == Names.Battle);
        if (button.Id != Names.Battle) Root.Instance.Sound.ChangeMusic(MusicOf(button.Id));
    }

    public static void OpenArenaLockedDialog()
    {
        var unlockedBy = Globals.ArenaLockedLevelOrMission;
        MessageController.Open(new()
        {
            Title = Text("STR_PVP"),
            Message = UiHelper.GetUnlockText(unlockedBy, "STR_UNLOCK_AFTER_MISSION_TEMP"),
        }, name: KXUiConfig.Window.ArenaMessageWindow);
    }

    /// <summary>The map plays that of its region.</summary>
    private static string MusicOf(string section) => section switch
    {
        Names.Shop => "ShopMusic",
        Names.YVArena => "ArenaMusic",
        Names.Clans => "ClanMusic",
        _ => "MenuMusic",
    };

    private static void ShowMap(MainFrameController mainFrame, bool shown) => mainFrame.Stage.Find<IMap>()?.Show(shown);

    /// <summary>The cards on screen must be those that the server has.</summary>
    private static IEnumerator<Wait> WaitForTeamUpdate(Action then)
    {
        // The cover lasts for the whole wait and is disposed before the callback opens the
        // content.
        using (new Cover()) yield return Wait.Until(static () => !Root.Instance.PublicHandler.IsWaitingForTeamUpdate);
        then();
    }

    private static UiContext Context => Root.Instance.UiManager.Context;

    private static Globals Globals => Context.User.Data.Globals;

    private static string Text(string key) => Context.TextManager.GetText(key);
}
