namespace Ostrel.Game.Services.CrossPromo;

/// <summary>The forms in which a tale appears.</summary>
public enum AdUnit
{
    /// <summary>Tells itself in a corner of a window.</summary>
    EmbeddedSquare = 0,

    Banner = 1,

    /// <summary>Fills the screen, unasked.</summary>
    Interstitial = 2,

    /// <summary>Fills the screen, for a reward.</summary>
    Rewarded = 3,

    /// <summary>The shelf of all tales, which has no queue.</summary>
    MoreGames = 4,

    InteractiveIcon = 5,
}
