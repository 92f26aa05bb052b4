/*
 * Turns a press on a main button into the section to show, and makes sections from templates. The
 * handler first sorts out locked buttons that have a message of their own, then opens the content
 * named after the button's id. The factory loads the template of a given name below its path and
 * returns the controller of the new instance.
 */
using Ostrel.Game.Core;
using Ostrel.Game.Resources;
using Ostrel.Game.Ui.Framework.Windows;
using Ostrel.Logic.Definitions;

namespace Ostrel.Game.Ui.Framework.MainFrame;

/// <summary>Opens the section that belongs to each button, or tells why it is still locked.</summary>
public sealed class KXMainFrameHandler : IMainFrameHandler
{
    /// <summary>
    /// These ids are also the first part of the section names: "Shop" opens "ShopContent". Changing
    /// one changes the name that is asked for.
    /// </summary>
    public const string Cards = "Cards";
    public const string Shop = "Shop";
    public const string Battle = "Battle";
    public const string Options = "Options";
    public const string Clans = "Clans";
    public const string Profile = "Profile";
    public const string YVArena = "YVArena";
    public const string Landing = "Landing";

    public void OnMainButtonSelected(MainFrameButton button, MainFrameController mainFrame)
    {
        // The first matching case wins, so the locked cases must stand before the general one,
        // which would otherwise open the section of a locked button.
        switch (button.Id)
        {
            case Cards when !button.Interactable:
                UiMessageBox.OpenMessage(Text("STR_LOCKED"), Text("STR_UNLOCK_AFTER_MISSION", "mission", OrderOf(Globals.PartyLockedLevelOrMission)));
                break;
            case Clans when !button.Interactable:
                Context.WindowManager.OpenWindow(KXUiConfig.Window.ClanLockedWindow, new MessageController.MessageParams
                {
                    Title = Text("STR_CLAN"),
                    Message = Text("STR_UNLOCK_AFTER_MISSION_TEMP", "mission", OrderOf(Globals.ClanLockedLevelOrMission)),
                });
                break;
            case YVArena when !button.Interactable:
                UiMessageBox.OpenArenaLockedDialog();
                break;
            case Battle:
                // Battle does not follow the naming rule: the "landing_screen" experiment decides
                // between two sections.
                mainFrame.OpenContent(Root.Instance.Experimentation.Passes("landing_screen") ? "PveContentLanding" : "PveContent");
                break;
            case Cards or Shop or Options or Clans or Profile or YVArena or Landing:
                mainFrame.OpenContent(button.Id + "Content");
                break;
        }

        // A locked button never becomes the selected one, so the mark stays where it was.
        if (button.Interactable) mainFrame.View.Select(button);
    }

    private static UiContext Context => Root.Instance.UiManager.Context;

    private static Globals Globals => Context.User.Data.Globals;

    private static string Text(string key, params string[] tokens) => Context.TextManager.GetText(key, tokens);

    /// <summary>
    /// Names only the first mission of the requirement, which must therefore have one that is known
    /// in the user's data.
    /// </summary>
    private static string OrderOf(Requirement unlockedBy) => $"{Context.User.Data.Missions[unlockedBy.Missions[0]].Order}";
}

/// <summary>Makes sections from the templates of a folder. In place of one that is not built yet stands a friendly sign.</summary>
public sealed class KXMainFrameContentFactory(string path, IResourceManager resManager) : IMainFrameContentFactory
{
    public MainFrameMiddleController? CreateContent(string name)
    {
        // The sign is tried only when the section's own template is missing; null comes back only
        // if both are.
        if ((resManager.LoadTemplate(path + name) ?? resManager.LoadTemplate(path + "SoonContent")) is not { } template) return null;
        var section = resManager.Instantiate(template, useObjectPool: true);
        section.Name = name;
        return section.Get<MainFrameMiddleController>();
    }
}
