using Ostrel.Game.Core;
using Ostrel.Game.Map;
using Ostrel.Game.Ui.Framework.MainFrame;

namespace Ostrel.Game.Ui.Home;

/// <summary>The home screen.</summary>
public sealed class LandingController : MainFrameMiddleController
{
    /// <summary>Opens the map where the player plays in that chapter.</summary>
    public void ShowLeague(int league)
    {
        Root.Instance.UiManager.MainFrame!.OpenContent("PveContentLanding");
        Stage.Find<IMap>()?.Show(true, new LeagueTierPair(league, WorldMapUtils.Current.TierForLastFinishedOrUnlockedMission(league)));
    }
}
