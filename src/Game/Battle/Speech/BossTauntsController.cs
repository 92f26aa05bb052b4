/*
 * Lets the enemy's avatar comment on the battle in a speech bubble. Init subscribes to hits, the
 * loss, enemy spells and new units, but only if CanActivate accepts the battle. Every handler ends
 * in Say, which drops a remark during the pause after the previous one or while the avatar's
 * speech point is occupied, and otherwise shows the text that Choose finds. Remarks about hits are
 * attempted once each, which the set of said ones ensures; the others may return.
 */
using Ostrel.Game.Battle.Figures;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle.Speech;

/// <summary>The opponent's remarks in boss and event battles: about the first hits, half health, spells, great units and a victory.</summary>
public sealed class BossTauntsController
{
    private const int SHOW_DURATION = 4;
    private const int WAIT_DURATION = 6;

    private static readonly Remark PlayerHit = new("HITS", 1, 2, 3, 4, 10);
    private static readonly Remark OpponentHit = new("HURT", 5, 6, 7, 8);
    private static readonly Remark Player50HP = new("", 9, 11, 12, 13, 14);
    private static readonly Remark Opponent50HP = new("HALF", 15, 16, 17, 18);
    private static readonly Remark PlayerLost = new("WINS", 19, 20, 21, 22, 23);
    private static readonly Remark OpponentSpell = new("", 24, 25, 26, 27);
    private static readonly Remark OpponentLegendary = new("", 28, 29, 30, 31);

    private readonly HashSet<Remark> said = [];
    private Context context = null!;
    private Visual enemyOstrel = null!;
    private double timestamp;

    public void Init(IBattleSession battleSession, Visual player, Visual enemy)
    {
        (context, enemyOstrel) = (battleSession.BattleVisual.Context, enemy);
        if (!CanActivate(battleSession)) return;
        player.OnVisualHit += (_, health) => OnHit(health, PlayerHit, Player50HP);
        enemy.OnVisualHit += (_, health) => OnHit(health, OpponentHit, Opponent50HP);
        var events = battleSession.BattleLogic.Events;
        events.OnLoss += _ => Say(PlayerLost);
        events.OnEnemySkillUsed += (_, _) => Say(OpponentSpell);
        events.OnUnitCreated += (unit, avatar) =>
        {
            if (avatar is Visual { Side: CombatSide.Enemy } && IsGreat(battleSession.User.Data, (Visual)unit)) Say(OpponentLegendary);
        };
    }

    /// <summary>Missions with a picture on the map have something to say, and events.</summary>
    private static bool CanActivate(IBattleSession session)
    {
        var arena = session.BattleParams.Arena;
        if (arena == Globals.EVENT) return true;
        return (session.BattleMode == BattleModes.Pve || arena == session.User.Data.Globals.MapArena) && !string.IsNullOrEmpty(session.CurrentMission.MapIcon);
    }

    /// <summary>
    /// Finds the unit's definition by the name of its scene object; an unknown name counts as not
    /// great.
    /// </summary>
    private static bool IsGreat(IData data, Visual unit) =>
        data.Units.GetValueOrDefault(unit.Object.Name)?.Rarity is Rarities.Legendary or Rarities.Ultimate;

    private void OnHit(float health, Remark first, Remark half)
    {
        // One hit raises one remark at most. If the first hit already leaves 0.4 of the health, it
        // brings the first remark, and the next hit the one about half health. A remark counts as
        // said even when Say drops it.
        if (said.Add(first)) Say(first);
        else if (health <= 0.5f && said.Add(half)) Say(half);
    }

    private void Say(Remark remark)
    {
        var clock = enemyOstrel.Clock;
        if (clock.Time <= timestamp) return;
        // Set before the look at the mouth, so the pause also runs when nothing is shown. After an
        // attempt at 10 the next can come only after 16.
        timestamp = clock.Time + WAIT_DURATION;
        // Passes only if the speech point exists and is empty, so Of below makes a new bubble and
        // cannot return null.
        if (enemyOstrel.Poi("speech") is not { Object.Children.Count: 0 }) return;
        BattleSpeechBubble.Of(enemyOstrel)!.ShowTxt(context.TextManager.GetText(Choose(remark)), SHOW_DURATION, context.BattleSession, isPlayer: false);
    }

    /// <summary>Villains have words of their own for it, everybody else says what one says.</summary>
    private string Choose(Remark remark)
    {
        var own = $"STR_ENEMY_{context.BattleSession.CurrentMission.EnemyTeam?.SkinId.ToUpperInvariant()}_{remark.Name}";
        return context.TextManager.HasText(own) ? own : $"STR_BOSS_TAUNT_{remark.Texts.Random()}";
    }

    /// <param name="Name">The end of a villain's own text.</param>
    /// <param name="Texts">Numbers of the texts STR_BOSS_TAUNT_n.</param>
    private sealed record Remark(string Name, params int[] Texts);
}
