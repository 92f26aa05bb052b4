/*
 * Checks what HeroLevelUpLoader derives from an owned card: which stats gain, which perk comes
 * next and at what level, and whether it is new.
 */
using Ostrel.Game.Ui.Cards.Growth;

namespace Ostrel.Game.Tests.Ui.Cards;

[Collection(TestGame.Collection)]
public sealed class GrowthTests
{
    /// <summary>
    /// At level 10 the perk of level 11 is already new, so the data describes the coming step. At
    /// 11 the search moves on to 29; with none left the perk is null and its level -1.
    /// </summary>
    [Theory]
    [InlineData("Peasant1", 4, "Hp Attack", "Quick", 11, false)]
    [InlineData("Peasant1", 10, "Hp Attack", "Quick", 11, true)]
    [InlineData("Peasant1", 11, "Hp Attack", "Unnatural_Growth", 29, false)]
    [InlineData("Peasant1", 29, "Hp Attack", null, -1, false)]
    [InlineData("Lightning1", 1, "Attack", null, -1, false)]
    public void A_rising_card_tells_its_gains_and_what_it_learns_next(string id, int level, string stats, string? perk, int perkLevel, bool isNew)
    {
        using var ui = new TestUi();
        var data = HeroLevelUpLoader.Load(TestPlayer.Create(null!, (id, level, 500)).Cards[id]);
        Assert.Equal((stats, perk, perkLevel, isNew), (string.Join(' ', data.Stats.Select(static gain => gain.Stat)), data.NewPerk?.Id, data.NewPerksLevel, data.IsNewPerkUnlocked));
        Assert.All(data.Stats, static gain => Assert.True(gain.Addon >= 0));
    }
}
