using Ostrel.Frame.Ui.MainFrame;

namespace Ostrel.Frame.Core;

/// <summary>What the game brings to this frame. The frame calls it, and names no feature itself.</summary>
public interface IFeatures
{
    /// <summary>What the buttons of the main frame do.</summary>
    IMainFrameHandler MainFrame { get; }

    /// <summary>All services stand, nobody has logged in yet: features add their links and listeners.</summary>
    void Register(Root root);

    /// <summary>The loading screen of the start goes on into a battle.</summary>
    bool BeginsInBattle(Root root);

    /// <summary>The player is ready, and the loading screen still there: whoever has something to settle before he begins does it now.</summary>
    IEnumerator<Wait> Welcome(Root root);

    /// <summary>The player is ready. He begins where a feature leads him, as lessons do, or else (false) in the menu.</summary>
    bool BeginElsewhere(Root root);
}
