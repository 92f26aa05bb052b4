namespace Ostrel.Logic.Battle.Engine.Opponents;

/// <summary>Finds out whether a spell or a placed unit is worth playing now, and where.</summary>
public sealed class PlacementEvaluator
{
    private readonly ComponentLookup lookup;
    private readonly int source;
    private readonly int halfLevelLength;

    /// <summary>The score of each unit of length on the lane.</summary>
    private readonly float[] segments;

    private readonly int areaSize;

    /// <summary>Aims at the middle of the best stretch.</summary>
    private readonly bool centering;

    /// <summary>What one unit under the spell is worth; none for cards that are placed by a rule of their own.</summary>
    private readonly Func<int, float>? scoringFunc;

    private readonly Action<List<int>> customAction;

    /// <param name="source">The card's button.</param>
    public PlacementEvaluator(ComponentLookup lookup, int source, int levelLength)
    {
        this.lookup = lookup;
        this.source = source;
        halfLevelLength = levelLength / 2;
        segments = new float[levelLength];
        var effect = lookup.EffectStats[source];
        // All placed units share one effect; what matters is which unit it is.
        var type = effect.Type == EffectStats.SUMMON_UNIT ? lookup.Stats[source].Id : effect.Type;
        areaSize = (int)(effect.Range * 2);
        centering = type != "Hurricane";
        scoringFunc = type switch
        {
            "Battlerage" or "Invulnerability" or "Freeze" or "Slow" or "Poison" => _ => 0.4f,
            "FirePillar" or "Meteor" => ScoreStaticUnitForDamage,
            "Lightning" or "GroundSpikes" or "GorvakAcid" => ScoreUnitForDamage,
            "MeteorSwarm" => unit => lookup.Team[unit] == Side ? -1 : 1,
            "Hurricane" => unit => (lookup.Position[unit] + halfLevelLength) / halfLevelLength,
            "Healing" => ScoreUnitForHealing,
            _ => null,
        };
        customAction = type switch
        {
            "Mine1" => units => PlaceAtForemostOpponent(units, -1),
            "Wall1" => units => PlaceAtForemostOpponent(units, 1),
            "Portal1" => PlacePortal,
            _ => _ => Place(1, 0.1f),
        };
    }

    /// <summary>What playing the card now is worth; 0 for nothing.</summary>
    public float Weight { get; private set; }

    /// <summary>The lane position to aim at.</summary>
    public float BestPosition { get; private set; }

    private CombatSide Side => lookup.Team[source];

    public void Evaluate(List<int> units)
    {
        if (scoringFunc is null)
            customAction(units);
        else
            EvaluateSegments(units, scoringFunc);
    }

    private float ScoreUnitForHealing(int unit) => 1 - (float)lookup.Health[unit] / lookup.Stats[unit].Health * lookup.Stats[unit].AIHint;

    private float ScoreUnitForDamage(int unit) =>
        Math.Min((float)lookup.EffectStats[source].Power / lookup.Health[unit], 1) * MeasureHatred(lookup.Stats[unit]);

    private float ScoreStaticUnitForDamage(int unit) => lookup.Moving.Has(unit) ? 0 : ScoreUnitForDamage(unit);

    private static float MeasureHatred(UnitStats unit)
    {
        var hatred = unit.Id switch
        {
            "Sniper1" => 3,
            "Glaive1" or "Kid1" or "Mortar1" or "MovingFront1" => 2,
            _ => unit.AIHint,
        };
        if (unit.Aura != AuraTypes.None)
            hatred *= 2;
        return unit.Splash ? hatred * (unit.SplashRange / 3 + 1) : hatred;
    }

    /// <summary>Slides a window of the card's area over the lane; of equal stretches the one farthest to the right wins.</summary>
    private void EvaluateSegments(List<int> units, Func<int, float> score)
    {
        Array.Clear(segments);
        foreach (var unit in units)
        {
            var segment = (int)(lookup.Position[unit] + halfLevelLength);
            if (segment >= 0 && segment < segments.Length)
                segments[segment] += score(unit);
        }

        var sum = 0f;
        for (var i = 0; i < Math.Min(areaSize, segments.Length); i++)
            sum += segments[i];
        Weight = sum;
        var start = 0;
        for (var i = 1; areaSize > 0 && i <= segments.Length - areaSize; i++)
        {
            sum = sum - segments[i - 1] + segments[i + areaSize - 1];
            if (sum <= 0 || sum < Weight)
                continue;
            Weight = sum;
            start = i;
        }
        var aim = centering || Side != CombatSide.Enemy ? areaSize * 0.5f : areaSize;
        BestPosition = start + aim - halfLevelLength;
    }

    /// <param name="offset">How far behind the opponent, as seen from the card's own side.</param>
    private void PlaceAtForemostOpponent(List<int> units, int offset)
    {
        var opponents = Tools.FlipSide(Side);
        var direction = opponents == CombatSide.Enemy ? 1 : -1;
        Weight = 0;
        // They come by position, so the foremost enemy is the first and the foremost player's unit the last.
        for (var i = direction > 0 ? 0 : units.Count - 1; Weight == 0 && i >= 0 && i < units.Count; i += direction)
        {
            if (lookup.Team[units[i]] != opponents)
                continue;
            Weight = 1;
            BestPosition = lookup.Position[units[i]] - offset * direction;
        }
    }

    /// <summary>One portal is enough.</summary>
    private void PlacePortal(List<int> units)
    {
        var weight = 1f;
        foreach (var unit in units)
        {
            if (lookup.Team[unit] == Side && lookup.Stats[unit] == lookup.Stats[source])
                weight = 0.1f;
        }
        Place(weight, 1);
    }

    /// <summary>In front of the own character.</summary>
    private void Place(float weight, float distance)
    {
        Weight = weight;
        BestPosition = lookup.Position[lookup.GetPlayer(Side)] + (Side == CombatSide.Enemy ? -distance : distance);
    }
}
