using System.Globalization;
using Ostrel.Game.Battle.Ending;

namespace Ostrel.Game.Ui.Results;

/// <summary>After a hunt: the prey by rarity, and what each is worth.</summary>
public sealed class HunterResultController : BeatEmUpRewardController
{
    protected override int ShowScore(PostBattleModel battle)
    {
        var points = Context.User.Data.CustomSettings.GetValueOrDefault(battle.InputBattleParams.EventId)?.HunterCounter?.RarityPoints;
        return ((HunterResultView)View).SetScoreTable(battle.HunterKills, IsCounted && points is not null ? points : []);
    }
}

public sealed class HunterResultView : BeatEmUpRewardView
{
    public Label lblTotalKills = null!;

    /// <summary>From the most common to the rarest.</summary>
    public List<HunterRow> Rows { get; set; } = [];

    /// <summary>Answers the whole score.</summary>
    /// <param name="kills">By rarity; what is missing was not hit.</param>
    /// <param name="points">For one, from the most common to the rarest.</param>
    public int SetScoreTable(IReadOnlyDictionary<string, int> kills, IReadOnlyList<int> points)
    {
        var score = 0;
        for (var i = 0; i < Rows.Count; i++)
        {
            var (count, worth) = (kills.GetValueOrDefault(Rarities.All[i]), points.ElementAtOrDefault(i));
            Rows[i].Show(Rarities.All[i], count, worth);
            score += count * worth;
        }

        lblTotalKills.Text = kills.Values.Sum().ToString(CultureInfo.InvariantCulture);
        lblScore.Text = TextUtils.GetNumberWithSpacing(score);
        return score;
    }
}

public sealed class HunterRow : UiComponent
{
    public Label lblRarity = null!;
    public Label lblKills = null!;
    public Label lblScore = null!;

    /// <summary>Seen where somebody was beaten.</summary>
    public SceneObject? caught;

    public void Show(string rarity, int kills, int points)
    {
        lblRarity.Text = $"{TextUtils.GetUnitRarity(rarity)} ({Root.Instance.Text.GetText("STR_PTS", "value", $"{points}")})";
        lblKills.Text = $"x{kills}";
        lblScore.Text = TextUtils.GetNumberWithSpacing(kills * points);
        caught?.ActiveSelf = kills > 0;
    }
}
