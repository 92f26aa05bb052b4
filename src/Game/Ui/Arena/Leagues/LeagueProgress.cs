using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Arena.Leagues;

/// <summary>How far the player is on the way through a league.</summary>
/// <param name="Trophies">What he has.</param>
/// <param name="Needed">What the next league asks for; null in the last one.</param>
/// <param name="Part">0 at the beginning of the league, 1 at its end. Who is on his way sees that he is.</param>
public readonly record struct LeagueProgress(int Trophies, int? Needed, float Part)
{
    private const float LeastSeen = 0.05f;

    /// <summary>The last league ends beyond all that anybody reaches.</summary>
    private const int Endless = 1_000_000;

    public static LeagueProgress Of(int trophies, LeagueDefinition league)
    {
        if (league.End >= Endless || league.End <= league.Start) return new(trophies, null, 1);
        var next = league.End + 1;
        var part = Math.Clamp((float)(trophies - league.Start) / (next - league.Start), 0, 1);
        return new(trophies, next, part > 0 ? Math.Max(LeastSeen, part) : 0);
    }

    public void Show(RectTransform fill, Label counter)
    {
        fill.FillTo(Part);
        counter.Text = TextUtils.GetNumberWithSpacing(Trophies) + (Needed is { } needed ? $" / {TextUtils.GetNumberWithSpacing(needed)}" : "");
    }
}
