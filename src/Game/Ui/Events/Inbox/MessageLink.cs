namespace Ostrel.Game.Ui.Events.Inbox;

/// <summary>Where the button of a letter leads: to a place in the game, or to a page in the browser.</summary>
public static class MessageLink
{
    /// <summary>A link that leads nowhere is told in the log.</summary>
    public static void Follow(string? link)
    {
        if (string.IsNullOrEmpty(link)) return;
        try
        {
            if (Root.Instance.DeepLinker.LinkTo(link) || WebPage.Open(link)) return;
        }
        catch (FormatException)
        {
            // It is meant for the game, but nobody can read it.
        }

        Logging.Get("default").Error($"The link \"{link}\" of a message leads nowhere");
    }
}
