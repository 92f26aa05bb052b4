namespace Ostrel.Frame.Net;

/// <summary>What the session needs of the game around it.</summary>
public interface ISessionHost
{
    /// <summary>The text of a "STR_" key in the player's language, with alternating names and values for its placeholders.</summary>
    string GetText(string key, params IReadOnlyList<string> tokens);

    /// <summary>Shows a message whose confirmation closes it and goes on.</summary>
    /// <param name="title">Empty: the message has none.</param>
    /// <param name="message">What it says.</param>
    /// <param name="onConfirm">Goes on.</param>
    /// <param name="answer">What the player confirms; null: OK.</param>
    void OpenMessage(string title, string message, Action onConfirm, string? answer = null);

    /// <summary>Begins the game anew, with a new session.</summary>
    void Restart();

    void OpenStorePage();

    /// <summary>Forgets what screens and tutorial remember on this device of the player who leaves it.</summary>
    void DeleteSavedData();
}
