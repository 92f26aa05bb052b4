using System.Globalization;
using Ostrel.Game.Map;
using Ostrel.Game.Ui.Arena.Leagues;
using Ostrel.Game.Ui.Events.Inbox;
using Ostrel.Game.Ui.Events.News;
using Ostrel.Game.Ui.Home.Settings;
using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Ui.Home;

/// <summary>
/// Receives the player in the menu: after the start and after every battle. Whoever sends him there can pass on texts by
/// the name below.
/// </summary>
public sealed class MapSceneController : UiSceneController
{
    /// <summary>What the map shall not do by itself: <see cref="WorldMap.VersusWindow"/>.</summary>
    public const string CancelAutomaticActions = "CancelAutomaticActions";

    public override void Init() => Init(new Dictionary<string, string>());

    public override void Init(object? param)
    {
        var data = (IReadOnlyDictionary<string, string>)param!;
        SetTabs();
        UnseenRewards.Current.OnMenuEntered();
        LeagueTransitionWindow.OnMenuEntered();
        InboxController.Current.CheckInbox();
        GameEventsController.Current.OnMenuEntered();
        if (data.TryGetValue(CancelAutomaticActions, out var action)) Stage.Find<IMap>()?.CancelAutomaticActions(action);
        CheckGdprAgreement(Root.Instance.DataSaver, Root.Instance.PersistentData);
    }

    /// <summary>Places that the player has not reached yet are grey, and tell why.</summary>
    private static void SetTabs()
    {
        var ui = Root.Instance.UiManager;
        SetTab(ObjectNames.MainFrame.YVArena, Root.User.IsArenaUnlocked);
        SetTab(ObjectNames.MainFrame.Clans, Root.User.IsClanUnlocked);

        void SetTab(string button, bool open) => ui.MainFrame?.SetButtonInteractable(button, open, open ? null : ui.Resources.GetSharedMaterial("UiGrayscale"));
    }

    /// <summary>Newcomers are not held up by the house rules. They are asked to read them when there are newer ones.</summary>
    private static void CheckGdprAgreement(IDataSaver saver, IPersistentData handOver)
    {
        if (handOver.GetData(KXUiConfig.DataKey.GdprServerTimestamp) is not long serverTime) return;
        if (!long.TryParse(saver.GetString(KXUiConfig.DataKey.GdprAgreedTimestamp), CultureInfo.InvariantCulture, out var known))
            saver.Save(KXUiConfig.DataKey.GdprAgreedTimestamp, $"{TimeUtils.UnixTimeNowMilliseconds}");
        else if (known < serverTime)
            Root.Instance.UiManager.Turns.Ask(Speaker.Privacy, KXUiConfig.Window.GDPRWindow, static () => GDPRWindow.Open(null, toFrontLayer: true));
    }
}
