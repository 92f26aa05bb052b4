namespace Ostrel.Frame.Ui;

/// <summary>What screens must know of lessons.</summary>
public interface ITutorial
{
    /// <summary>Nothing is left to learn.</summary>
    bool TutorialFinished { get; }

    /// <summary>The player finds his way through a battle.</summary>
    bool KnowsFighting { get; }

    /// <summary>The player has let a card rise.</summary>
    bool KnowsCards { get; }

    /// <summary>The player has had his first present from the shop.</summary>
    bool KnowsShop { get; }

    /// <summary>The first portal has opened, and the player has not been told of it.</summary>
    bool CanStartPortalTutorial { get; }

    /// <summary>The lesson that runs, or the empty text.</summary>
    string GetActualTutorialStep();

    /// <summary>Leads whoever still learns to fight into his next battle. False: he has learned it.</summary>
    bool StartNextBattle();

    /// <summary>The player knows it all.</summary>
    void FinishTutorial();
}
