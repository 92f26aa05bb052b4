/*
 * Holds thirty lists, six columns for each of five rarities, as one record that
 * JsonDb.UnitStatsProgression takes from the document. A list that the document omits is empty
 * rather than null, though a written null replaces the empty list.
 */
namespace Ostrel.Logic.Definitions.Document;

/// <summary>The level tables of all rarities in one record.</summary>
public sealed class StatsProgression
{
    /// <summary>
    /// The record may be split over files, for example one for each rarity. If two files give the
    /// same list, their entries are appended in file order and not refused, so a repeated list
    /// doubles in length and shifts what follows.
    /// </summary>
    public List<int> CommonCopies { get; set; } = [];
    public List<int> CommonDamage { get; set; } = [];
    public List<int> CommonHP { get; set; } = [];
    public List<int> CommonSC { get; set; } = [];
    public List<int> CommonEvo { get; set; } = [];
    public List<int> CommonXp { get; set; } = [];
    public List<int> RareCopies { get; set; } = [];
    public List<int> RareDamage { get; set; } = [];
    public List<int> RareHP { get; set; } = [];
    public List<int> RareSC { get; set; } = [];
    public List<int> RareEvo { get; set; } = [];
    public List<int> RareXp { get; set; } = [];
    public List<int> EpicCopies { get; set; } = [];
    public List<int> EpicDamage { get; set; } = [];
    public List<int> EpicHP { get; set; } = [];
    public List<int> EpicSC { get; set; } = [];
    public List<int> EpicEvo { get; set; } = [];
    public List<int> EpicXp { get; set; } = [];
    public List<int> LegendaryCopies { get; set; } = [];
    public List<int> LegendaryDamage { get; set; } = [];
    public List<int> LegendaryHP { get; set; } = [];
    public List<int> LegendarySC { get; set; } = [];
    public List<int> LegendaryEvo { get; set; } = [];
    public List<int> LegendaryXp { get; set; } = [];
    public List<int> UltimateCopies { get; set; } = [];
    public List<int> UltimateDamage { get; set; } = [];
    public List<int> UltimateHP { get; set; } = [];
    public List<int> UltimateSC { get; set; } = [];
    public List<int> UltimateEvo { get; set; } = [];
    public List<int> UltimateXp { get; set; } = [];
}
