/*
 * Fills the rows that tell a chest's contents and hides those with nothing to tell. Show reads the
 * least coins and gems from the definition and the hints for each rarity, then hands them to the
 * two setters. Either setter can also be called alone, and each call overwrites its whole half of
 * the display.
 */
using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Game.Ui.Rewards;

/// <summary>What a closed chest holds for certain, and which rarer cards may be in it. Each text stands in a row of its own.</summary>
public sealed class ChestRewardInfo : UiComponent
{
    public Label lblCoins = null!;

    public Label lblGems = null!;

    public Label lblCommons = null!;

    public Label lblRares = null!;

    public Label lblEpics = null!;

    public Label lblLegendaries = null!;

    /// <summary>
    /// May be absent, as may its counterpart among the possible rewards; the setters then skip that
    /// row.
    /// </summary>
    public Label? lblUltimates;

    public SceneObject lblMayContain = null!;

    public SceneObject pnlPossibleReward = null!;

    public SceneObject lblPossibleRares = null!;

    public SceneObject lblPossibleEpics = null!;

    public SceneObject lblPossibleLegendaries = null!;

    public SceneObject? lblPossibleUltimates;

    /// <summary>
    /// An amount left out counts as 0 and hides its row, even if an earlier call had shown it.
    /// </summary>
    public void SetGuaranteedReward(int coins, int gems, int commons = 0, int rares = 0, int epics = 0, int legendaries = 0, int ultimates = 0)
    {
        Show(lblCoins, coins);
        Show(lblGems, gems);
        Show(lblCommons, commons);
        Show(lblRares, rares);
        Show(lblEpics, epics);
        Show(lblLegendaries, legendaries);
        if (lblUltimates is not null) Show(lblUltimates, ultimates);

        static void Show(Label label, int count)
        {
            label.Text = $"{count}";
            // Switches the parent, so that whatever shares the row goes with the number. Each
            // label therefore needs a parent of its own.
            label.Object.Parent!.ActiveSelf = count > 0;
        }
    }

    public void SetPossibleReward(bool rares = false, bool epics = false, bool legendaries = false, bool ultimates = false)
    {
        // Heading and panel appear together as soon as one rarity is possible: with only epics
        // true, both show, with the epic row alone inside.
        lblMayContain.ActiveSelf = pnlPossibleReward.ActiveSelf = rares || epics || legendaries || ultimates;
        lblPossibleRares.ActiveSelf = rares;
        lblPossibleEpics.ActiveSelf = epics;
        lblPossibleLegendaries.ActiveSelf = legendaries;
        lblPossibleUltimates?.ActiveSelf = ultimates;
    }

    /// <summary>Everything that the definitions promise of a chest.</summary>
    public void Show(SlotChestDefinition chest, DBUtils formulas)
    {
        // The hints depend on the player as well as the chest. Each rarity's hint gives a
        // guaranteed count and a chance flag; commons use only the count.
        var hints = formulas.GetChestHints(chest.ChestId, Root.User);
        SetGuaranteedReward(chest.MinSC, chest.MinHC, Count(Rarities.Common), Count(Rarities.Rare), Count(Rarities.Epic), Count(Rarities.Legendary), Count(Rarities.Ultimate));
        SetPossibleReward(hints[Rarities.Rare].Chance, hints[Rarities.Epic].Chance, hints[Rarities.Legendary].Chance, hints[Rarities.Ultimate].Chance);

        int Count(string rarity) => hints[rarity].Guaranteed;
    }
}
