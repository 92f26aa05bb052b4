namespace Ostrel.Game.Services.Social;

/// <summary>An account of the player elsewhere, to which his profile can be linked.</summary>
public interface ISocialAccount
{
    PlatformType Type { get; }

    bool IsLoggedIn { get; }

    /// <summary>Its name for the player, and what proves that it is he.</summary>
    string UserId { get; }

    string AccessToken { get; }

    void Login(Action<bool> finished);

    void Logout();
}
