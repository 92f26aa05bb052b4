/*
 * Hooks the game into its frame. Register puts deep links, the store, the services and further
 * components on the root. At the start, BeginsInBattle merely answers whether a lesson battle
 * comes first, while BeginElsewhere makes the lessons and acts on that answer.
 */
using System.Reflection;
using Ostrel.Frame.Ui.MainFrame;
using Ostrel.Game.Lessons;
using Ostrel.Game.Services.Reports;
using Ostrel.Game.Services.Store;
using Ostrel.Game.Ui;
using Ostrel.Game.Ui.Events.Inbox;
using Ostrel.Game.Ui.Events.News;
using Ostrel.Game.Ui.Friends;
using Ostrel.Game.Ui.Notices;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Game.Ui.Shop.Pennies;

namespace Ostrel.Game;

/// <summary>The features of the game, as they register with the frame that carries them.</summary>
public sealed class Features : IFeatures
{
    /// <summary>Where the components live that templates name.</summary>
    public static Assembly[] Code { get; } = [typeof(Root).Assembly, typeof(Features).Assembly];

    public IMainFrameHandler MainFrame { get; } = new KXMainFrameHandler();

    public void Register(Root root)
    {
        new AppDeepLinkDefs(root.UiManager, () => root.Session.User!).CreateCommands(root.DeepLinker);
        StorePost.Follow((PennyStore)root.Object.Add(new PennyStore((visit, answered, failed) => root.Session.Ask(StoreVisit.Path, visit, answered, failed))));
        GameServices.StartWith(root);
        root.Object.Add(new BattleReports());
        root.Object.Add(new UiFrameRateMonitorsController());
        root.Object.Add(new UnseenRewards());
        root.Object.Add(new InboxController());
        root.Object.Add(new GameEventsController());
        root.Object.Add(new Doorbell());
        root.Object.Add(new IncomingLinks());
    }

    /// <summary>
    /// Worked out anew on each call. Skipped lessons or a missing user give false before FlowV3 is
    /// built.
    /// </summary>
    public bool BeginsInBattle(Root root) => !Root.Setup.SkipLessons && root.Session.User is { } user && new FlowV3(user).CanStartNextTutMission;

    public IEnumerator<Wait> Welcome(Root root) => NewcomerQuestion.Ask(root);

    public bool BeginElsewhere(Root root)
    {
        // Comes before the test because Begin also gives the UiManager its tutorial, which is
        // wanted when false is returned too. It needs a user in the session.
        var lessons = KXTutorial.Begin(root).FlowV3;
        if (!BeginsInBattle(root)) return false;
        lessons.StartFlow(firstLoad: true);
        return true;
    }
}
