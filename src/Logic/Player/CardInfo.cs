using System.Text.Json.Serialization;

namespace Ostrel.Logic.Player;

/// <summary>The player's copy of a card. Its values come from the definition, so it must be bound to one first.</summary>
public sealed class CardInfo
{
    private IData? data;
    private UnitDefinition? definition;

    public string Id { get; set; } = "";
    public string DefinitionId { get; set; } = "";
    public int Level { get; set; }

    /// <summary>Copies collected toward the next level.</summary>
    public int Count { get; set; }

    public List<string> EquippedPerks { get; set; } = [];

    public CardInfo() { }

    /// <summary>A copy without the equipped perks.</summary>
    public CardInfo(CardInfo source)
    {
        Id = source.Id;
        DefinitionId = source.DefinitionId;
        Level = source.Level;
        Count = source.Count;
        data = source.data;
        definition = source.definition;
    }

    public void SetUnitDefinition(IData data)
    {
        definition = data.Units[DefinitionId];
        this.data = data;
    }

    public UnitDefinition Definition =>
        definition ?? throw new InvalidOperationException($"The card \"{Id}\" is not bound to its definition yet.");

    public int Stars => Utils.GetStarsFromLevel(Level, Definition.Rarity);
    public int CopiesRequired => Utils.GetLevelUpCount(Level, Definition.Rarity);
    public int MaxLevel => data!.Globals.GetMaxUnitLevel(Definition.Rarity);

    /// <summary>It has the copies for a next level, and there is one. The price does not count.</summary>
    public bool CanRise => Level < MaxLevel && Count >= CopiesRequired;

    public int NextLevelUpCost => Utils.GetLevelUpPrice(Level, Definition.Rarity);
    [JsonIgnore] public List<string> UnlockedPerks => Utils.GetUnlockedPerkIds(Definition, Level);
    public int Attack => Utils.ScaleAttack(Definition, Level, EquippedPerks);
    public int Health => Utils.ScaleHealth(Definition, Level, EquippedPerks);

    /// <summary>Energy that playing the card takes.</summary>
    public int Cost => Utils.ScaleCost(Definition, Level, EquippedPerks);

    public int SpellPower => Utils.ScaleSkillAttack(Definition, Level);
    public float AreaOfEffect => Utils.GetSpellAreaOfEffect(Definition, Level);
    public float Duration => Utils.GetSpellDuration(Definition, Level);
    public float SpellCooldown => Utils.GetSpellCooldown(Definition, Level);
    public float Speed => Definition.MovementSpeed;
    public float GetAttackSpeed => Definition.AttackCooldown + Definition.AttackSpeed;

    private DBUtils Utils => data?.Utils ?? throw new InvalidOperationException($"The card \"{Id}\" is not bound to its definition yet.");

    /// <summary>Whether the perk is equipped or belongs to the card, unlocked or not.</summary>
    public bool HasPerk(string perkId) => EquippedPerks.Contains(perkId) || Definition.Perks.Exists(p => p.Perk == perkId);

    public override string ToString() => $"[CardInfo Id:{Id} Level:{Level}]";
}
