/*
 * Finds the next battle when its button is clicked and opens the versus screen for it. Launch
 * chooses between the main arena and the map; battles against players go through FindOpponent
 * first, which asks the server for a candidate, while the others start directly.
 */
using Ostrel.Game.Core;
using Ostrel.Game.Ui.Framework;
using Ostrel.Game.Ui.Framework.Widgets;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Battle.Versus;

/// <summary>Leads from its button to the battle that comes next: on the map, or in the main arena.</summary>
public sealed class NextBattleButton : Component
{
    public bool InArena { get; set; }

    protected override void OnCreated() => Get<CButton>()!.Clicked += Launch;

    private void Launch()
    {
        var user = Root.Instance.UiManager.Context.User;
        if (InArena)
        {
            FindOpponent(user.MainArena, "", static opponent => VersusWindowLauncher.LaunchForArenaBattle(opponent));
            return;
        }

        var missions = user.GetMapProgress().Missions.Values.Where(static mission => mission.Type is MissionTypes.MapMain or MissionTypes.MapPvp);
        // Takes the first unlocked mission in the order of the map's values, or the last one if
        // none is unlocked. At least one mission of these two types has to exist, or Last throws.
        var next = missions.FirstOrDefault(static mission => mission.State == Def.MissionState.Unlocked) ?? missions.Last();
        if (next.Type == MissionTypes.MapPvp)
            FindOpponent(user.Data.Globals.MapArena, next.Id, opponent => VersusWindowLauncher.LaunchForMapPvpBattle(next.Id, opponent));
        else
            VersusWindowLauncher.LaunchForPveBattle(next.Id);
    }

    /// <summary>
    /// An empty missionId means the main arena, so map is false. Showing and hiding the loading
    /// sign must use the same owner, and Finally hides it once the request has ended.
    /// </summary>
    private static void FindOpponent(string arena, string missionId, Action<Logic.Player.UserInfo?> launch)
    {
        const string owner = nameof(NextBattleButton);
        var ui = Root.Instance.UiManager;
        ui.ShowNetActionLoading(owner: owner, useDelay: true);
        ui.Context.User.Actions
            .GetPvpCandidate(arena, refresh: false, missionId, map: missionId.Length > 0, adWatched: false, reply => launch(reply.Candidate))
            .Finally(() => ui.HideNetActionLoading(owner));
    }
}
