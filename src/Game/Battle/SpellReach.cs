using Ostrel.Game.Battle.Figures;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle;

/// <summary>
/// Shows whom a spell would hit while the player chooses its place: they stand in the light, wherever they walk until it strikes. The ring
/// is grey where there is nobody.
/// </summary>
/// <param name="session">The battle.</param>
/// <param name="spell">What is thrown.</param>
internal sealed class SpellReach(IBattleSession session, EffectStats spell)
{
    private readonly List<SceneObject> marks = [];

    /// <summary>Null for a card that needs nobody there, but calls somebody.</summary>
    /// <param name="session">The battle.</param>
    /// <param name="button">The card.</param>
    public static SpellReach? Of(IBattleSession session, int button)
    {
        var lookup = session.BattleLogic.Lookup;
        return lookup.EffectStats.Has(button) && lookup.EffectStats[button] is { Range: > 0 } spell
            ? new SpellReach(session, spell)
            : null;
    }

    /// <summary>Units only: no spell hurts a leader.</summary>
    public bool IsAnybodyAt(float x) => session.BattleLogic.Foresee(spell, x).Any();

    public void Show(float x)
    {
        var shown = 0;
        var hit = session.BattleLogic.Foresee(spell, x).Where(static unit => unit.IsSure).Select(static unit => unit.Unit).ToHashSet();
        foreach (var figure in session.BattleVisual.Manager.VisualEntities.Where(figure => hit.Contains(figure.Id)))
        {
            if (shown == marks.Count) marks.Add(Root.Instance.Res.Instantiate(Paths.EffectDir + "SpellTarget"));
            marks[shown].ActiveSelf = true;
            marks[shown++].Transform.Position = figure.Transform.Position;
        }

        foreach (var mark in marks.Skip(shown)) mark.ActiveSelf = false;
    }

    public void Hide()
    {
        foreach (var mark in marks.Where(static mark => mark.Alive())) mark.Destroy();
        marks.Clear();
    }
}
