namespace Ostrel.Game.Ui.Friends;

/// <summary>The game's way to the server's keeper of accounts and friends. It holds nothing itself: who is logged in, the server knows.</summary>
public static class FriendsLine
{
    private const int TooOften = 429;

    /// <summary>Asks behind a cover. Whatever stood in the way is told as an error, too.</summary>
    /// <param name="path">What is asked.</param>
    /// <param name="question">What is told; without it something is only read.</param>
    public static void Ask(string path, object? question, Action<Answer> answered)
    {
        var cover = new Cover();
        Root.Instance.Session.Ask<Answer>($"/friends/{path}", question, Answered, error => Answered(new Answer { Error = error.Code == TooOften ? "STR_ACCOUNT_TOO_OFTEN" : error.TextKey }));

        void Answered(Answer answer)
        {
            cover.Dispose();
            answered(answer);
        }
    }

    public sealed record Answer
    {
        /// <summary>The key of a text; null when all went well.</summary>
        public string? Error { get; init; }

        /// <summary>Of the account that the player is logged into.</summary>
        public string? Name { get; init; }

        /// <summary>That the player knows his password. The game server wants to see it.</summary>
        public string? Proof { get; init; }

        /// <summary>To the page of the player's invitation.</summary>
        public string? Link { get; init; }

        /// <summary>The same, to be told and typed.</summary>
        public string? Word { get; init; }
    }
}
