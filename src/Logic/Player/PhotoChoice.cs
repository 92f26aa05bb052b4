namespace Ostrel.Logic.Player;

/// <summary>What the photographer was asked for. Others get this choice, never a picture.</summary>
/// <param name="BodyId">Who is on the photo, in the clothes that this body wears.</param>
public sealed record PhotoChoice(string BodyId, string Pose, string Place)
{
    private const int LongestWord = 20;

    /// <summary>Null when the text says nothing of the kind.</summary>
    public static PhotoChoice? Parse(string? text) =>
        text?.Split('/') is [Globals.OstrelMale or Globals.OstrelFemale, var pose, var place] parts && IsWord(pose) && IsWord(place) ? new(parts[0], pose, place) : null;

    public override string ToString() => $"{BodyId}/{Pose}/{Place}";

    private static bool IsWord(string word) => word.Length is > 0 and <= LongestWord && word.All(char.IsAsciiLetterLower);
}
