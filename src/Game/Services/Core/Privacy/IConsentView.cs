namespace Ostrel.Game.Services.Core.Privacy;

/// <summary>Asks the player for consents of some types. Made anew for every question.</summary>
public interface IConsentView
{
    ConsentType SupportedConsentTypes { get; }

    Task<ConsentViewResult> Show();

    /// <summary>Shows what the player has agreed to, to be changed.</summary>
    Task<ConsentViewResult> ShowLegalConsentManagement();
}
