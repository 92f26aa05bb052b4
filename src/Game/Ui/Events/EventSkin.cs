using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Events;

/// <summary>
/// How an event looks: templates in a folder of its own, Prefabs/Ui/Events and the name of its skin. "Window" is where it is
/// played, "Ranking" and "Farewell" belong to events with a leaderboard.
/// </summary>
public static class EventSkin
{
    public const string Window = "Window";
    public const string Ranking = "Ranking";
    public const string Farewell = "Farewell";

    public static string PathOf(LiveOpsEvent definition, string screen) => $"Prefabs/Ui/Events/{Path.GetFileName(definition.EventSkin)}/{screen}";

    /// <summary>Fills a window with the event's own look.</summary>
    public static T Make<T>(LiveOpsEvent definition, string screen, SceneObject window) where T : Component
    {
        var path = PathOf(definition, screen);
        var scene = (Root.Instance.Res.LoadTemplate(path) ?? throw new FileNotFoundException($"There is no template \"{path}\".")).Make(window);
        foreach (var button in scene.AllInChildren<CButton>(includeInactive: true)) button.InjectUiContext(Root.Instance.UiManager.Context);
        return scene.Get<T>()!;
    }
}
