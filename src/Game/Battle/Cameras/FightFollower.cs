using Ostrel.Game.Battle.Figures;

namespace Ostrel.Game.Battle.Cameras;

/// <summary>For battles that nobody looks around in.</summary>
public static class FightFollower
{
    private const float Haste = 0.03f;

    /// <summary>Once a frame: keeps the view where the units are until somebody touches it.</summary>
    public static void FollowFight(this BattleSession session)
    {
        if (session.Stage.Controls.IsPointerDown) return;
        var (sum, count) = (0f, 0);
        foreach (var visual in session.BattleVisual.Manager.VisualEntities)
        {
            if (visual.Type == Visual.VisType.Unit) (sum, count) = (sum + visual.Position, count + 1);
        }

        var camera = session.BattleVisual.Context.BattleEnv.BattleCamera;
        if (count > 0) camera.Shift(new Vector3((sum / count - camera.Position.X) * Haste, 0, 0), useLimits: true);
    }
}
