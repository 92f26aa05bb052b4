using System.Diagnostics;
using Ostrel.Frame.Resources;
using Names = Ostrel.Frame.Ui.ObjectNames.MainFrame;

namespace Ostrel.Frame.Ui.MainFrame;

/// <summary>
/// Makes what opens slowly before the player asks for it, a piece in each frame behind the loading screen: the cards and
/// shop items that come in great numbers, and the heaviest sections of the main frame.
/// </summary>
public sealed class KXUiCache(UiManager ui) : Engine.Scenes.Component
{
    /// <summary>What it makes, to be read before the player is known.</summary>
    internal static string[] Templates =>
    [
        Paths.CardTemplate,
        Paths.CardInventorySlotTemplate,
        Paths.MainFrameContentsDir + ObjectNames.Sections.Cards,
        Paths.MainFrameContentsDir + ObjectNames.Sections.Shop,
        Paths.WindowDir + KXUiConfig.Window.CardInfoWindow,
        Paths.WindowDir + KXUiConfig.Window.VersusWindow,
    ];

    /// <summary>Sections that were made beforehand are there from now on.</summary>
    public bool Finished { get; private set; }

    /// <summary>How long it took.</summary>
    public TimeSpan Duration { get; private set; }

    public IEnumerator<Wait> Cache(Action tick)
    {
        var start = Stopwatch.GetTimestamp();
        var data = ui.Context.User.Data;
        foreach (var step in (Action[])
        [
            () => Pool(Paths.CardTemplate, 110, 130),
            () => Pool(Paths.CardInventorySlotTemplate, 96, 100),
            () => Pool(Paths.WindowDir + KXUiConfig.Window.CardInfoWindow, 1, 1),
            () => Pool(Paths.WindowDir + KXUiConfig.Window.VersusWindow, 1, 1),
            () =>
            {
                if (data.Globals.ClanLockedLevelOrMission.Missions.TrueForAll(ui.Context.User.IsMissionFinished)) Build(Names.Clans, ObjectNames.Sections.Clans);
            },
            () => Build(Names.Cards, data.RandomDecks.Enabled ? "CardsContent 4x2" : ObjectNames.Sections.Cards),
            () => Build(Names.Shop, ObjectNames.Sections.Shop),
        ])
        {
            step();
            tick();
            yield return Wait.NextFrame;
        }

        (Finished, Duration) = (true, Stopwatch.GetElapsedTime(start));
    }

    /// <summary>Has the other sections drawn while the player looks at the first one, which goes before.</summary>
    public IEnumerator<Wait> DrawAhead()
    {
        string[] others = [ObjectNames.Sections.Shop, ObjectNames.Sections.Cards, ObjectNames.Sections.Options, ObjectNames.Sections.Arena, ObjectNames.Sections.Clans];
        foreach (var name in others)
        {
            yield return Wait.Until(() => !Stage.Painter.IsBusy);
            var section = ui.MainFrame?.MiddlePanel.Object.Children.FirstOrDefault(made => made.Name == name)
                ?? ui.Context.ResourceManager.TemplateCache.Cache(Paths.MainFrameContentsDir + name)?.Original;
            foreach (var image in section?.AllInChildren<Image>(includeInactive: true) ?? []) image.Prepare();
        }
    }

    private void Pool(string path, int initialCount, int maxCount)
    {
        var resources = ui.Context.ResourceManager;
        if (resources.TemplateCache.Cache(path) is { } template && template.Get<IPoolable>() is not null)
        {
            resources.ObjectPool.CreatePool(template, initialCount, maxCount);
        }
    }

    private void Build(string button, string template)
    {
        var resources = ui.Context.ResourceManager;
        if (ui.MainFrame is not { } frame || resources.TemplateCache.Cache(Paths.MainFrameContentsDir + template) is not { } found) return;
        var made = resources.Instantiate(found, useObjectPool: false);
        made.Name = button + "Content";
        if (made.Get<MainFrameMiddleController>() is not { } section) return;
        try
        {
            frame.Prepare(section);
            section.Load();
            frame.MoveMiddleControllerToCache(section);
        }
        catch (Exception error)
        {
            // The other sections can be played without it.
            Stage.Log.Error($"{made.Name} cannot be made beforehand", error);
            made.Destroy();
        }
    }
}
